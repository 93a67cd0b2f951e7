import { type Database, quote } from '../db.ts';
import type { Table } from './tables.ts';

const OPERATORS: Record<string, string> = {
  eq: '= $2::text::TYPE',
  neq: '<> $2::text::TYPE',
  lt: '< $2::text::TYPE',
  lte: '<= $2::text::TYPE',
  gt: '> $2::text::TYPE',
  gte: '>= $2::text::TYPE',
  in: '= any($2::text[]::TYPE[])',
};

export interface Filter {
  column: string;
  /** Compares $1, the column's value as text, with $2, the wanted one or the list of them. */
  sql: string;
  wanted: string | string[];
}

/** Commas outside brackets and quotes stand between conditions that all have to hold. */
const CONDITIONS = /(?:"[^"]*"|\([^)]*\)|[^,])+/g;

/** Reads a filter such as "id=in.(a,b)", and proves that its values fit their columns. */
export const readFilters = (db: Database, table: Table, role: string, text: string) =>
  Promise.all((text.match(CONDITIONS) ?? []).map((each) => readFilter(db, table, role, each)));

async function readFilter(db: Database, table: Table, role: string, text: string): Promise<Filter> {
  const [, name = '', operator = '', value = ''] = text.match(/^([^=]+)=([a-z]+)\.(.*)$/s) ?? [];
  const column = table.columns.find((column) => column.name === name);
  if (!column?.readers.includes(role)) throw new Error(`invalid column for filter ${name}`);
  const comparison = OPERATORS[operator];
  if (!comparison) throw new Error(`unsupported filter ${text}`);
  const sql = `select $1::text::TYPE ${comparison} as matches`.replaceAll(
    'TYPE',
    quote(column.type),
  );
  const filter = { column: name, sql, wanted: operator === 'in' ? listOf(value) : value };
  await db.query(sql, [null, filter.wanted]);
  return filter;
}

const listOf = (value: string) =>
  value
    .replace(/^\((.*)\)$/s, '$1')
    .split(',')
    .map((item) => item.trim().replace(/^"(.*)"$/s, '$1'));

export async function matches(
  db: Database,
  filter: Filter,
  row: Record<string, unknown>,
): Promise<boolean> {
  const value = row[filter.column];
  if (value === undefined || value === null) return false;
  const asText = typeof value === 'object' ? JSON.stringify(value) : String(value);
  const { rows } = await db.query<{ matches: boolean }>(filter.sql, [asText, filter.wanted]);
  return rows[0]?.matches === true;
}
