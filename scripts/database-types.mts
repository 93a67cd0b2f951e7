// Writes the schema as the types that the official client reads. Run by generate.mjs.
import { writeFileSync } from 'node:fs';
import { Database, quote } from '../local/db.ts';
import { type Column, catalogOf, type Procedure } from '../local/rest/catalog.ts';

/**
 * What COLUMNS reads about a column, looked up by table and column name beside the catalog's own
 * description.
 */
interface ColumnFacts {
  table: string;
  name: string;
  required: boolean;
  generated: boolean;
  /** The column's checks as SQL. */
  checks: string[];
}

/**
 * `generated` covers computed columns and identities that are ALWAYS generated; an identity BY
 * DEFAULT accepts a given value and isn't counted. Checks are taken when they concern this one
 * column, so a rule across two columns can't narrow the type of either. System columns have
 * numbers below 1 and are left out.
 */
const COLUMNS = `
select c.relname as table, attname as name, attnotnull as required,
  attgenerated <> '' or attidentity = 'a' as generated,
  array(select pg_get_constraintdef(k.oid) from pg_constraint k
    where k.conrelid = c.oid and k.contype = 'c' and k.conkey = array[attnum]) as checks
from pg_attribute join pg_class c on c.oid = attrelid
where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'm', 'f', 'p')
  and attnum > 0 and not attisdropped`;

interface ProcedureFacts {
  name: string;
  source: string;
  /** The arguments that may be null: those that are by default. */
  nullable: string[];
}

/**
 * Postgres prints a null default as NULL, often with a cast such as `NULL::uuid`, hence the
 * pattern with an open end.
 */
const PROCEDURES = `
select proname as name, prosrc as source,
  array(select proargnames[at] from generate_series(1, cardinality(proargnames)) at
    where pg_get_function_arg_default(oid, at::int) like 'NULL%') as nullable
from pg_proc where pronamespace = 'public'::regnamespace`;

const NUMBERS = /^(smallint|integer|bigint|real|double precision|numeric)$/;

function typeOf(sqlType: string): string {
  // Arrays are unwrapped one level per call: 'integer[]' becomes 'integer', then 'number', and
  // comes back as 'number[]'.
  if (sqlType.endsWith('[]')) return `${typeOf(sqlType.slice(0, -2))}[]`;
  if (NUMBERS.test(sqlType)) return 'number';
  if (sqlType === 'boolean') return 'boolean';
  // What no line above has matched, such as uuid, dates and text, is typed as a string.
  return /^jsonb?$/.test(sqlType) ? 'Json' : 'string';
}

/** Interfaces are no `Json` to the compiler, though they can be sent. */
const givenType = (sqlType: string) => typeOf(sqlType).replace('Json', 'Json | object');

/** The values of `check (column in ('A', 'B'))`, as a union. */
function valuesIn(checks: string[]): string | undefined {
  for (const check of checks) {
    // Postgres prints an IN list as `CHECK ((status = ANY (ARRAY['A'::text, 'B'::text])))`. A
    // check of another form doesn't match, `list` stays undefined and the loop goes on to the
    // next.
    const [, list] = /^CHECK \(\(\w+ = ANY \(ARRAY\[([^\]]*)\]\)\)\)$/.exec(check) ?? [];
    // Picks the quoted values and leaves the casts behind. A doubled quote counts as part of the
    // value, so 'l''eau' stays whole and becomes "l'eau" below.
    const values = list?.match(/'(?:[^']|'')*'/g);
    if (values) {
      return values
        .map((value) => JSON.stringify(value.slice(1, -1).replaceAll("''", "'")))
        .join(' | ');
    }
  }
}

const block = (fields: string[]) => (fields.length ? `{ ${fields.join('; ')} }` : '{}');
const section = (name: string, entries: string[]) =>
  `    ${name}: {\n${entries.map((entry) => `      ${entry};\n`).join('')}    };\n`;

/**
 * Returns the whole text and writes nothing. The catalog gives the shape of tables and procedures;
 * the two queries add what the types need besides: checks, nullability and the source of
 * procedures.
 */
async function describe(db: Database): Promise<string> {
  const catalog = await catalogOf(db);
  const columns = (await db.query<ColumnFacts>(COLUMNS)).rows;
  // Keyed like 'posts.body', as column names recur across tables.
  const factsOf = new Map(columns.map((facts) => [`${facts.table}.${facts.name}`, facts]));
  const procedureFacts = new Map(
    (await db.query<ProcedureFacts>(PROCEDURES)).rows.map((facts) => [facts.name, facts]),
  );

  /**
   * The database doesn't say what a procedure's results may hold: they are taken for the columns of
   * the same name in the tables that it reads. Of the others only counts, limits, booleans and the first,
   * which says what the row is about, are never null.
   */
  const resultType = (procedure: string, { name, type }: Column, nth: number) => {
    const { source } = procedureFacts.get(procedure)!;
    // The word boundaries keep `posts` from matching inside `reposts` or `page_posts`, since an
    // underscore counts as part of a word.
    const alike = columns.filter(
      (column) => column.name === name && new RegExp(`\\b${column.table}\\b`).test(source),
    );
    // A set keeps equal unions once, and a column without a list adds undefined. So `others` is
    // empty just when all the columns found agree; if one has other values or none, the result
    // falls back to the plain type.
    const [values, ...others] = new Set(alike.map(({ checks }) => valuesIn(checks)));
    // The length is tested because `every` is true for an empty list, and a name found in no table
    // would otherwise count as never null.
    const required =
      nth === 0 ||
      type === 'boolean' ||
      /_(count|limit)$/.test(name) ||
      (alike.length > 0 && alike.every((column) => column.required));
    return `${(others.length === 0 && values) || typeOf(type)}${required ? '' : ' | null'}`;
  };

  const tables = Object.values(catalog.relations).map((relation) => {
    const row: string[] = [];
    const insert: string[] = [];
    const update: string[] = [];
    for (const column of Object.values(relation.columns)) {
      const { required, generated, checks } = factsOf.get(`${relation.name}.${column.name}`)!;
      const name = quote(column.name);
      const type = `${valuesIn(checks) ?? typeOf(column.type)}${required ? '' : ' | null'}`;
      row.push(`${name}: ${type}`);
      // A generated column can't be given. Another must be given if it is NOT NULL and has no
      // default, and may be left out if either is missing.
      insert.push(
        generated
          ? `${name}?: never`
          : `${name}${required && column.default === null ? '' : '?'}: ${type}`,
      );
      // Optional throughout, since an update names just the columns that it changes.
      update.push(`${name}?: ${generated ? 'never' : type}`);
    }
    const relationships = catalog.foreignKeys
      .filter(({ table }) => table === relation.name)
      .map(
        (key) =>
          `{ foreignKeyName: ${quote(key.name)}; columns: ${JSON.stringify(key.columns)}; ` +
          `isOneToOne: ${key.unique}; referencedRelation: ${quote(key.target)}; ` +
          `referencedColumns: ${JSON.stringify(key.targetColumns)} }`,
      );
    return (
      `${quote(relation.name)}: {\n        Row: ${block(row)};\n        Insert: ${block(insert)};\n` +
      `        Update: ${block(update)};\n        Relationships: [${relationships.join(', ')}];\n      }`
    );
  });

  const signature = (procedure: Procedure) => {
    const { name, returns, returnsSet, table } = procedure;
    // The question mark and the null are separate: an argument with the default 0 may be left out
    // but not be null, while one with the default NULL allows both.
    const args = procedure.arguments.map(
      (argument) =>
        `${quote(argument.name)}${argument.optional ? '?' : ''}: ${givenType(argument.type)}` +
        (procedureFacts.get(name)!.nullable.includes(argument.name) ? ' | null' : ''),
    );
    // A procedure that returns rows of a table points to that table's Row, so its columns keep
    // their exact types. Otherwise they are worked out one by one from the source.
    const row = table
      ? `Database["public"]["Tables"][${quote(table)}]["Row"]`
      : block(
          Object.values(procedure.columns).map(
            (column, nth) => `${quote(column.name)}: ${resultType(name, column, nth)}`,
          ),
        );
    // The three cases are no result, rows, and a single value. A set of either of the last two
    // gets its brackets in the returned text.
    const value =
      returns === 'nothing' ? 'undefined' : returns === 'rows' ? row : typeOf(procedure.type);
    const source = table
      ? `; SetofOptions: { from: "*"; to: ${quote(table)}; isOneToOne: ${!returnsSet}; isSetofReturn: ${returnsSet} }`
      : '';
    return `{ Args: ${args.length ? block(args) : 'never'}; Returns: ${value}${returnsSet ? '[]' : ''}${source} }`;
  };
  // Procedures of one name become a union of their signatures, because an object type can hold a
  // key once.
  const procedures = Object.entries(catalog.procedures).map(
    ([name, overloads]) => `${quote(name)}: ${overloads.map(signature).join(' | ')}`,
  );

  return `export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

export type Database = {
  public: {
${section('Tables', tables)}    Views: {};
${section('Functions', procedures)}    Enums: {};
    CompositeTypes: {};
  };
};

/** A table's rows as they are read. */
export type Row<Table extends keyof Database['public']['Tables']> =
  Database['public']['Tables'][Table]['Row'];
`;
}

/**
 * The first two items are Node and this script. generate.mjs passes the draft's path and the
 * heading.
 */
const [, , file, heading] = process.argv;
const db = await Database.open();
// The heading must open the file: generate.mjs compares the start of the finished file with it,
// hash included, to tell whether the types are up to date.
writeFileSync(file!, `${heading}\n${await describe(db)}`);
await db.close();
