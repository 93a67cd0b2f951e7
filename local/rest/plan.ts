/*
 * Turns a request into a Plan: one SQL statement with its values, and the facts that the response
 * is made from. `planRequest` checks the path and the schema, reads the preferences and hands over
 * to the planner for a read, a write or a call. Each planner plants a tree of nodes from the
 * select parameter, applies the other parameters to it and lets one Statement write the SQL. That
 * Statement is shared by the parts of the SQL, so their values gather in one list. The database is
 * not asked here; the catalog is the only knowledge of the schema.
 */
import { quote } from '../db.ts';
import { callSql, postedCall, queriedCall, resultRelation, VALUE } from './calls.ts';
import type { Catalog, Relation } from './catalog.ts';
import { RestError } from './errors.ts';
import { type Format, formatOf, type Preferences, preferencesOf } from './preferences.ts';
import { Statement, tableName } from './sql.ts';
import { applyParameters, type Node, plantTree } from './tree.ts';
import { deleteSql, insertSql, payloadOf, returning, updateSql, withUpdated } from './writes.ts';

/** What one request makes the database do, and how its outcome is told. */
export interface Plan {
  /**
   * Yields one row with `body`, `rows` and `total`, whatever the number of table rows.
   */
  sql: string;
  values: string[];
  /** A look at the planner's guess of the row count, in place of counting. */
  estimate?: { sql: string; values: string[] };
  action: 'read' | 'insert' | 'update' | 'delete' | 'call';
  /** Changes nothing, and is kept from it by the database. */
  readOnly: boolean;
  preferences: Preferences;
  format: Format;
  /** Whether the response holds the rows. */
  hasBody: boolean;
  /** A procedure that returns nothing. */
  returnsNothing: boolean;
  /** A procedure that returns one value or row, not a list. */
  bare: boolean;
  offset: number;
  /**
   * The cap on rows, and also the total above which the planner's guess replaces a count.
   */
  maxRows: number;
}

/**
 * Names the `with` query that holds the rows a write changed or a procedure returned.
 */
const SOURCE = '"_source"';

function fromPath(pathname: string): { name: string; isCall: boolean } {
  // `/rest/v1/rpc/words` gives the call words and `/rest/v1/books` the table books. A path without
  // a match leaves `name` undefined and ends in the 404 below.
  const [, call, name] = pathname.match(/^\/rest\/v1\/(rpc\/)?([^/]+)\/?$/) ?? [];
  // `decodeURIComponent` throws on a broken escape such as `%zz`; such a path gets the 404 as
  // well.
  try {
    if (name) return { name: decodeURIComponent(name), isCall: call !== undefined };
  } catch {
    // Falls through to the same refusal.
  }
  throw new RestError(404, {
    code: 'PGRST125',
    message: 'Invalid path specified in request URL',
  });
}

function checkSchema(request: Request): void {
  // Reads name their schema in one header and the other methods in another, so a procedure called
  // by POST goes by `content-profile`. Without the header the schema is `public`.
  const reads = request.method === 'GET' || request.method === 'HEAD';
  const schema = request.headers.get(reads ? 'accept-profile' : 'content-profile') ?? 'public';
  if (schema === 'public') return;
  throw new RestError(406, {
    code: 'PGRST106',
    message: `Invalid schema: ${schema}`,
    hint: 'Only the following schemas are exposed: public',
  });
}

function findRelation(catalog: Catalog, name: string): Relation {
  // The name comes from the address as it is, so `relations` must have no inherited keys;
  // otherwise a table called `constructor` would seem to exist.
  const relation = catalog.relations[name];
  if (relation) return relation;
  throw new RestError(404, {
    code: 'PGRST205',
    message: `Could not find the table 'public.${name}' in the schema cache`,
  });
}

/** The `Range` header counts only where the address names no range. */
function applyRange(node: Node, request: Request, parameters: URLSearchParams): void {
  // Understands `0-9` and the open `5-`; a header in another form is ignored, not refused.
  const [, from, to] = request.headers.get('range')?.match(/^(\d{1,15})-(\d{0,15})$/) ?? [];
  // One of the two parameters is enough to set the whole header aside.
  if (from === undefined || parameters.has('limit') || parameters.has('offset')) return;
  if (to && Number(to) < Number(from)) {
    throw new RestError(416, {
      code: 'PGRST103',
      message: 'Requested range not satisfiable',
      details:
        'The lower boundary must be lower than or equal to the upper boundary in the Range header.',
    });
  }
  node.offset = Number(from);
  // Both ends belong to the range: `10-19` gives the offset 10 and the limit 10. For `10-` the
  // limit is left as it was.
  if (to) node.limit = Number(to) - Number(from) + 1;
}

/**
 * Has to run after the parameters and the `Range` header have set their limits. With a cap of
 * 1000, a limit of 5 stays 5, while 5000 or no limit at all becomes 1000.
 */
function capRows(node: Node, maxRows: number): void {
  node.limit = Math.min(node.limit ?? maxRows, maxRows);
  for (const embed of node.embeds) if (!embed.link.toOne) capRows(embed.node, maxRows);
}

interface Rows {
  statement: Statement;
  node: Node;
  from: string;
  format: Format;
  /** A single column to give in place of whole rows. */
  only?: string;
}

/** The rows as one JSON text, built by the database. */
function answerSql({ statement, node, from, format, only }: Rows, body: boolean, total: string) {
  const rows = statement.rows(node, from);
  // With `only` the list holds the bare values of that column, such as `["x"]`, instead of
  // objects.
  const list = `json_agg("_row"${only ? `.${quote(only)}` : ''})`;
  // `json_agg` over no rows gives null, which `coalesce` turns into an empty list.
  const json = `coalesce(${format.stripNulls ? `json_strip_nulls(${list})` : list}, '[]')::text`;
  return `select ${body ? json : `''`} as body, count(*)::int as rows, ${total} as total
    from (${rows}) "_row"`;
}

function countSql(rows: Rows, { count }: Preferences, maxRows: number): string {
  // A planned count costs no counting here: the total stays null and `execute` puts the planner's
  // guess in its place.
  if (!count || count === 'planned') return 'null::int';
  const { statement, node, from } = rows;
  const all = `select from ${from} ${statement.where(node)}`;
  // An estimated count stops one row past the cap. With a cap of 1000, 3 rows give 3 and a million
  // give 1001, which tells `execute` that the guess is needed.
  return `(select count(*)::int from (${all} ${count === 'estimated' ? `limit ${maxRows + 1}` : ''}) "_all")`;
}

function estimateOf(catalog: Catalog, { node, from }: Rows, { count }: Preferences) {
  if (!count || count === 'exact') return undefined;
  // The estimate is sent as a statement of its own, so it needs its own list of values; the shared
  // Statement would mix them into those of the main query.
  const statement = new Statement(catalog);
  const sql = `explain (format json) select from ${from} ${statement.where(node)}`;
  return { sql, values: statement.values };
}

function planRead(request: Request, catalog: Catalog, name: string, common: Common): Plan {
  const { parameters, preferences, format, maxRows } = common;
  const node = plantTree(catalog, findRelation(catalog, name), parameters.get('select') ?? '*');
  applyParameters(node, parameters);
  applyRange(node, request, parameters);
  // Comes last of the steps that set limits, and before the SQL is written from the node.
  capRows(node, maxRows);
  const statement = new Statement(catalog);
  const rows = { statement, node, from: `${tableName(name)} ${node.alias}`, format };
  // HEAD runs the same query and still counts the rows, but the body stays empty.
  const hasBody = request.method === 'GET';
  return {
    ...common,
    sql: answerSql(rows, hasBody, countSql(rows, preferences, maxRows)),
    values: statement.values,
    estimate: estimateOf(catalog, rows, preferences),
    action: 'read',
    readOnly: true,
    hasBody,
    returnsNothing: false,
    bare: false,
    offset: node.offset,
  };
}

const WRITES = { POST: 'insert', PATCH: 'update', DELETE: 'delete' } as const;

function planWrite(
  action: 'insert' | 'update' | 'delete',
  body: string,
  catalog: Catalog,
  name: string,
  common: Common,
): Plan {
  const { parameters, preferences, format } = common;
  const relation = findRelation(catalog, name);
  // Without `return=representation` the select parameter has no effect and the answer holds just
  // the counts.
  const hasBody = preferences.returns === 'representation';
  const node = plantTree(catalog, relation, hasBody ? (parameters.get('select') ?? '*') : '');
  applyParameters(node, parameters);
  const statement = new Statement(catalog);
  // An insert has no rows to choose and takes the relation, while an update and a delete take the
  // node, whose filters say which rows they touch.
  const write =
    action === 'insert'
      ? insertSql(statement, relation, payloadOf(body), preferences, parameters)
      : action === 'update'
        ? updateSql(statement, node, payloadOf(body), parameters)
        : deleteSql(statement, node);
  // The filters chose the rows to change; the changed rows come back whether they still match.
  const changed = { ...node, conditions: [], limit: undefined, offset: 0 };
  // For a write the total is the number of rows it touched, whether or not a count was asked for.
  const affected = `(select count(*)::int from ${SOURCE})`;
  const answer = hasBody
    ? answerSql(
        { statement, node: changed, from: `${SOURCE} ${node.alias}`, format },
        true,
        affected,
      )
    : `select '' as body, count(*)::int as rows, count(*)::int as total from ${SOURCE}`;
  // Merging duplicates is the one case here where an insert can change rows that were there
  // before, so just then the answer also tells how many were updated.
  const upserts = action === 'insert' && preferences.resolution === 'merge-duplicates';
  return {
    ...common,
    sql: `with ${SOURCE} as (${returning(write, node.used)}) ${upserts ? withUpdated(answer) : answer}`,
    values: statement.values,
    action,
    readOnly: false,
    hasBody,
    returnsNothing: false,
    bare: false,
    offset: 0,
  };
}

function planCall(
  request: Request,
  body: string,
  catalog: Catalog,
  name: string,
  common: Common,
): Plan {
  const { parameters, preferences, format, maxRows } = common;
  const posted = request.method === 'POST';
  // A POST brings its arguments in the body, so its parameters are all filters. Otherwise
  // arguments and filters share the address and `queriedCall` separates them.
  const { call, filters } = posted
    ? { call: postedCall(catalog, name, body), filters: [...parameters] }
    : queriedCall(catalog, name, parameters);
  const { procedure } = call;
  // Also true for a procedure that returns nothing. The select parameter counts just for
  // procedures that return rows.
  const isValue = procedure.returns !== 'rows';
  const select = isValue ? VALUE : (parameters.get('select') ?? '*');
  const node = plantTree(catalog, resultRelation(catalog, procedure), select);
  applyParameters(node, filters);
  applyRange(node, request, parameters);
  capRows(node, maxRows);
  const statement = new Statement(catalog);
  const source = callSql(statement, call);
  const from = `${SOURCE} ${node.alias}`;
  const rows = { statement, node, from, format, only: isValue ? VALUE : undefined };
  const isSilent = request.method === 'HEAD' || preferences.returns === 'minimal';
  const hasBody = !isSilent && procedure.returns !== 'nothing';
  // Any kind of count becomes an exact one: the rows of the procedure are at hand anyway, and this
  // plan carries no estimate. Without a count preference it stays undefined.
  const total = countSql(rows, { ...preferences, count: preferences.count && 'exact' }, maxRows);
  // `materialized` keeps the procedure to a single run, although both the rows and the total read
  // from its result. A call by GET or HEAD is read-only whatever the procedure declares.
  return {
    ...common,
    sql: `with ${SOURCE} as materialized (${source}) ${answerSql(rows, hasBody, total)}`,
    values: statement.values,
    action: 'call',
    readOnly: !posted || procedure.readOnly,
    hasBody,
    returnsNothing: procedure.returns === 'nothing',
    bare: !procedure.returnsSet,
    offset: node.offset,
  };
}

type Common = Pick<Plan, 'preferences' | 'format' | 'maxRows'> & { parameters: URLSearchParams };

export function planRequest(
  request: Request,
  body: string,
  catalog: Catalog,
  maxRows: number,
): Plan {
  const { pathname, searchParams: parameters } = new URL(request.url);
  const { method, headers } = request;
  const { name, isCall } = fromPath(pathname);
  checkSchema(request);
  const common = {
    parameters,
    preferences: preferencesOf(headers),
    format: formatOf(headers),
    maxRows,
  };
  const reads = method === 'GET' || method === 'HEAD';
  if (isCall && (reads || method === 'POST')) {
    return planCall(request, body, catalog, name, common);
  }
  if (!isCall && reads) return planRead(request, catalog, name, common);
  // Undefined for a method such as PUT, which then ends in the 405 below, as does a procedure
  // called by PATCH or DELETE.
  const action = WRITES[method as keyof typeof WRITES];
  if (!isCall && action) return planWrite(action, body, catalog, name, common);
  throw new RestError(405, {
    code: isCall ? 'PGRST101' : 'PGRST117',
    message: isCall
      ? `Cannot use the ${method} method on RPC`
      : `Unsupported HTTP method: ${method}`,
  });
}
