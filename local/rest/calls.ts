/*
 * Turns a request for a procedure into SQL. `postedCall` takes the arguments from a JSON body and
 * `queriedCall` from the address; both let `findProcedure` choose among overloads by argument
 * names and return the choice with its values. `callSql` then writes the call, and
 * `resultRelation` describes its rows for filtering.
 */
import { quote } from '../db.ts';
import type { Catalog, Column, Procedure, Relation } from './catalog.ts';
import { RestError } from './errors.ts';
import { looksLikeFilter } from './parse.ts';
import { arrayLiteral, type Statement, tableName } from './sql.ts';
import { parseJson } from './writes.ts';

/** What a procedure is called with: named values, or a whole body for one without names. */
export interface Call {
  procedure: Procedure;
  /**
   * Keyed by argument name; a whole body stands under the empty name.
   */
  values: Map<string, unknown>;
  /** Whether the values are JSON; those of an address are text. */
  posted: boolean;
}

/** The column under which a single value comes back. */
export const VALUE = 'pgrst_scalar';

const isWholeBody = ({ arguments: [only, ...others] }: Procedure) =>
  only?.name === '' && others.length === 0 && /^jsonb?$/.test(only.type);

/**
 * Checks both directions: each given name must exist, and each argument left out must be optional.
 * For `f(a, b default 2)`, the names `a` or `a, b` fit, but `b` alone or `a, c` do not.
 */
const accepts = (procedure: Procedure, names: string[]) =>
  names.every((name) => procedure.arguments.some((each) => each.name === name)) &&
  procedure.arguments.every(({ name, optional }) => optional || names.includes(name));

function findProcedure(catalog: Catalog, name: string, names: string[], posted: boolean) {
  const candidates = catalog.procedures[name] ?? [];
  const fitting = candidates.filter((procedure) => accepts(procedure, names));
  // The default applies only when nothing fits by name, so a match by names wins over a procedure
  // that takes the whole body. `other` is set as soon as two fit.
  const [procedure = posted ? candidates.find(isWholeBody) : undefined, other] = fitting;
  if (other) {
    const described = fitting.map(
      (each) =>
        `public.${name}(${each.arguments.map((one) => `${one.name} => ${one.type}`).join(', ')})`,
    );
    throw new RestError(300, {
      code: 'PGRST203',
      message: `Could not choose the best candidate function between: ${described.join(', ')}`,
      hint: 'Try renaming the parameters or the function itself in the database so function overloading can be resolved',
    });
  }
  if (procedure) return procedure;
  const given = names.join(', ');
  const searched = given
    ? ` with parameter${names.length > 1 ? 's' : ''} ${given}`
    : ' without parameters';
  const unnamed = posted ? ' or with a single unnamed json/jsonb parameter' : '';
  throw new RestError(404, {
    code: 'PGRST202',
    message: `Could not find the function public.${name}${given ? `(${given})` : ' without parameters'} in the schema cache`,
    details: `Searched for the function public.${name}${searched}${unnamed}, but no matches were found in the schema cache.`,
  });
}

export function postedCall(catalog: Catalog, name: string, body: string): Call {
  const sent = body === '' ? {} : parseJson(body);
  // `typeof` also says "object" for null and arrays, which carry no argument names.
  const named = typeof sent === 'object' && sent !== null && !Array.isArray(sent);
  const values = new Map(named ? Object.entries(sent) : []);
  const procedure = findProcedure(catalog, name, [...values.keys()], true);
  if (isWholeBody(procedure)) return { procedure, values: new Map([['', sent]]), posted: true };
  return { procedure, values, posted: true };
}

/** A call by GET carries its arguments among the filters of the returned rows. */
export function queriedCall(catalog: Catalog, name: string, parameters: URLSearchParams) {
  const reserved = /^(select|order|limit|offset|(.*\.)?(and|or|order|limit|offset))$/;
  const isArgument = ([key, value]: [string, string]) =>
    !reserved.test(key) && !looksLikeFilter(value);
  const given = [...parameters].filter(isArgument);
  // A repeated key, as for a variadic argument, counts as one name.
  const names = [...new Set(given.map(([key]) => key))];
  const procedure = findProcedure(catalog, name, names, false);
  const values = new Map<string, unknown>(given);
  const variadic = procedure.arguments.find((each) => each.variadic && values.has(each.name));
  // The map kept only the last value of a repeated key; a variadic argument needs them all, so
  // `p=a&p=b` becomes `['a', 'b']`.
  if (variadic) values.set(variadic.name, parameters.getAll(variadic.name));
  const filters = [...parameters].filter((entry) => !isArgument(entry));
  return { call: { procedure, values, posted: false }, filters };
}

function arrayText(values: unknown[]): string {
  // One nested list is taken to mean that the elements are all lists, as in a Postgres array of
  // several dimensions.
  if (!values.some(Array.isArray)) {
    return arrayLiteral(values.map((value) => (value === null ? null : asText(value))));
  }
  return `{${values.map((value) => arrayText(value as unknown[])).join(',')}}`;
}

const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value));

function valueText(value: unknown, type: string, posted: boolean): string {
  // A posted string must regain its quotes to be valid JSON: `text` becomes `"text"`. A list must
  // likewise keep its brackets and not become an array literal. From an address, the text is
  // passed on as it came.
  if (posted && /^jsonb?$/.test(type)) return JSON.stringify(value);
  return Array.isArray(value) ? arrayText(value) : asText(value);
}

export function callSql(statement: Statement, { procedure, values, posted }: Call): string {
  // Arguments that were not given are left out of the call, so that the database fills in their
  // defaults.
  const given = procedure.arguments
    .filter(({ name }) => values.has(name))
    .map(({ name, type, variadic }) => {
      const value = values.get(name);
      const sql = value === null ? 'null' : statement.bind(valueText(value, type, posted));
      return `${variadic ? 'variadic ' : ''}${name ? `${quote(name)} := ` : ''}${sql}::${type}`;
    });
  const call = `${tableName(procedure.name)}(${given.join(', ')})`;
  // `select *` spreads a row into its columns. A single value, or the empty result of a void
  // procedure, comes under one known name instead.
  return procedure.returns === 'rows'
    ? `select * from ${call}`
    : `select ${call} as ${quote(VALUE)}`;
}

/** The rows that a procedure returns, seen as a table, so that they are filtered like one. */
export function resultRelation(catalog: Catalog, { table, returns, columns, name }: Procedure) {
  // The table's own relation is used, so its rows can embed others by its foreign keys.
  if (table) return catalog.relations[table]!;
  const value: Column = { name: VALUE, type: 'text', default: null };
  const relation: Relation = {
    name,
    columns: returns === 'rows' ? columns : Object.assign(Object.create(null), { [VALUE]: value }),
    primaryKey: [],
  };
  return relation;
}
