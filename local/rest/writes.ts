import { quote } from '../db.ts';
import type { Column, Relation } from './catalog.ts';
import { RestError } from './errors.ts';
import { parseNames } from './parse.ts';
import type { Preferences } from './preferences.ts';
import { type Statement, tableName } from './sql.ts';
import type { Node } from './tree.ts';

/** What a write works on: the sent rows as they came, and the names found in them. */
export interface Payload {
  json: string;
  rows: Record<string, unknown>[];
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const badBody = (message: string) => new RestError(400, { code: 'PGRST102', message });

export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw badBody('Empty or invalid json');
  }
}

export function payloadOf(text: string): Payload {
  const value = parseJson(text);
  const rows = Array.isArray(value) ? value : [value];
  if (!rows.every(isObject)) throw badBody('Empty or invalid json');
  // The text goes on as it came: numbers that JavaScript would round stay whole.
  return { json: Array.isArray(value) ? text : `[${text}]`, rows };
}

function columnsOf(relation: Relation, names: Iterable<string>): Column[] {
  return [...names].map((name) => {
    const column = relation.columns[name];
    if (column) return column;
    throw new RestError(400, {
      code: 'PGRST204',
      message: `Could not find the '${name}' column of '${relation.name}' in the schema cache`,
    });
  });
}

function writtenColumns(relation: Relation, { rows }: Payload, wanted: string | null): Column[] {
  if (wanted !== null) return columnsOf(relation, new Set(parseNames(wanted, 'columns parameter')));
  const names = Object.keys(rows[0] ?? {});
  const alike = (row: object) =>
    Object.keys(row).length === names.length && names.every((name) => Object.hasOwn(row, name));
  if (!rows.every(alike)) throw badBody('All object keys must match');
  return columnsOf(relation, names);
}

const list = (columns: Column[], sql: (column: Column) => string) => columns.map(sql).join(', ');

/** The sent rows as a table `_body`, beside each row's own JSON. */
const bodyRows = (statement: Statement, { json }: Payload, columns: Column[]) =>
  `json_array_elements(${statement.bind(json)}::json) "_json",
   json_to_record("_json") as "_body"(${list(columns, ({ name, type }) => `${quote(name)} ${type}`)})`;

/** The name under which a write knows its table; the filters of the request speak of it. */
const TARGET = '"_target"';

const nothing = ({ name }: Relation) => `select (null::${tableName(name)}).* where false`;

const UPDATED = `coalesce(nullif(current_setting('rest.updated', true), ''), '0')::int`;
const COUNT_UPDATE = `set_config('rest.updated', (${UPDATED} + 1)::text, true)`;

/** The response to an upsert, with the number of rows that were there before. */
export const withUpdated = (answer: string) =>
  `select "_answer".*, ${UPDATED} as updated from (${answer}) "_answer"`;

function conflictClause(
  relation: Relation,
  columns: Column[],
  preferences: Preferences,
  target: string | null,
): string {
  if (!preferences.resolution) return '';
  const names = target === null ? relation.primaryKey : parseNames(target, 'on_conflict parameter');
  if (names.length === 0) return '';
  const unique = list(columnsOf(relation, names), ({ name }) => quote(name));
  if (preferences.resolution === 'ignore-duplicates' || columns.length === 0) {
    return `on conflict (${unique}) do nothing`;
  }
  const set = list(columns, ({ name }) => `${quote(name)} = excluded.${quote(name)}`);
  return `on conflict (${unique}) do update set ${set} where ${COUNT_UPDATE} is not null`;
}

export function insertSql(
  statement: Statement,
  relation: Relation,
  payload: Payload,
  preferences: Preferences,
  parameters: URLSearchParams,
): string {
  if (payload.rows.length === 0) return nothing(relation);
  const into = `insert into ${tableName(relation.name)} as ${TARGET}`;
  const columns = writtenColumns(relation, payload, parameters.get('columns'));
  const conflict = conflictClause(relation, columns, preferences, parameters.get('on_conflict'));
  if (columns.length === 0) return `${into} default values ${conflict}`;
  const value = ({ name, default: fallback }: Column) => {
    const given = `"_body".${quote(name)}`;
    const missing = payload.rows.some((row) => !Object.hasOwn(row, name));
    if (!missing || !preferences.missingAsDefault || !fallback) return given;
    const key = statement.bind(name);
    return `case when "_json" -> ${key}::text is null then ${fallback} else ${given} end`;
  };
  return `${into} (${list(columns, ({ name }) => quote(name))})
    select ${list(columns, value)} from ${bodyRows(statement, payload, columns)} ${conflict}`;
}

function affected(statement: Statement, node: Node, verb: string): string {
  const where = statement.where({ ...node, alias: TARGET, embeds: [], used: new Set() });
  // A hosted project refuses to change a whole table by an oversight.
  if (where) return where;
  throw new RestError(400, { code: '21000', message: `${verb} requires a WHERE clause` });
}

export function updateSql(
  statement: Statement,
  node: Node,
  payload: Payload,
  parameters: URLSearchParams,
): string {
  const { relation } = node;
  const columns = writtenColumns(relation, payload, parameters.get('columns'));
  if (columns.length === 0) return nothing(relation);
  const set = list(columns, ({ name }) => `${quote(name)} = "_body".${quote(name)}`);
  return `update ${tableName(relation.name)} as ${TARGET} set ${set}
    from ${bodyRows(statement, payload, columns)} ${affected(statement, node, 'UPDATE')}`;
}

export const deleteSql = (statement: Statement, node: Node) =>
  `delete from ${tableName(node.relation.name)} as ${TARGET} ${affected(statement, node, 'DELETE')}`;

/** Gives back only what is read on: the caller may lack the right to read the other columns. */
export function returning(write: string, columns: Iterable<string>): string {
  if (write.startsWith('select')) return write;
  const names = [...columns].map((name) => `${TARGET}.${quote(name)}`);
  return `${write} returning ${names.join(', ') || '1'}`;
}
