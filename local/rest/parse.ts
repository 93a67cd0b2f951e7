/*
 * Turns the text of query parameters (select lists, filters, logic groups, orders, dotted keys,
 * counts) into plain typed trees, without asking whether the named tables or columns exist. It is
 * a recursive descent: the `scan...` functions share one Scanner and move it forward, and they
 * call each other for nested embeds and groups. The exported functions that make a Scanner also
 * check that it is used up at the end, because the inner functions just stop at the first sign
 * they do not know. Operators are checked here against fixed sets, while casts and column names
 * pass on as text.
 */
import { parseError, RestError } from './errors.ts';
import { MAX_DEPTH, Scanner } from './scanner.ts';

/** A column, or a place inside its JSON: `settings->theme->>name`. */
export interface Field {
  column: string;
  /**
   * `text` is true for a `->>` step. `settings->theme->>name` gives the steps theme with false and
   * name with true.
   */
  path: { text: boolean; key: string }[];
}

export interface FieldItem {
  kind: 'field';
  field: Field;
  alias?: string;
  cast?: string;
}

export interface EmbedItem {
  kind: 'embed';
  target: string;
  alias?: string;
  /**
   * The first name after a `!` that is neither `inner` nor `left`.
   */
  hint?: string;
  /**
   * True for `!inner`. `!left` is accepted but changes nothing, since a left embed is the default.
   */
  inner: boolean;
  spread: boolean;
  items: SelectItem[];
}

export type SelectItem = { kind: 'all' } | FieldItem | EmbedItem;

export interface Filter {
  kind: 'filter';
  field: Field;
  not: boolean;
  operator: string;
  /** `any` or `all` of the values in the list. */
  quantifier?: string;
  /** The text search configuration. */
  language?: string;
  /**
   * A list for `in`, also when it holds a single value or none.
   */
  value: string | string[];
}

export interface Group {
  kind: 'and' | 'or';
  not: boolean;
  conditions: Condition[];
}

export type Condition = Filter | Group;

export interface Order {
  /** The embedded row that holds the column, if it is not the row itself. */
  relation?: string;
  field: Field;
  descending: boolean;
  nulls?: 'first' | 'last';
}

/**
 * These operators may carry `(any)` or `(all)` before the dot.
 */
const QUANTIFIED = new Set(['eq', 'gt', 'gte', 'lt', 'lte', 'like', 'ilike', 'match', 'imatch']);
const PLAIN = ['neq', 'in', 'is', 'isdistinct', 'cs', 'cd', 'ov', 'sl', 'sr', 'nxr', 'nxl', 'adj'];
const SEARCHES = new Set(['fts', 'plfts', 'phfts', 'wfts']);
const OPERATORS = new Set([...QUANTIFIED, ...PLAIN, ...SEARCHES]);

function scanPath(scan: Scanner): Field['path'] {
  const path: Field['path'] = [];
  while (scan.peek('->')) {
    // `->>` has to be tried first, because it begins with `->`. If it is not there, the second
    // `take` consumes `->` and the negation makes `text` false.
    const text = scan.take('->>') || !scan.take('->');
    path.push({ text, key: scan.name() });
    // Checked after the push, so exactly MAX_DEPTH steps pass and one more fails.
    if (path.length > MAX_DEPTH) scan.fail(`at most ${MAX_DEPTH} steps`);
  }
  return path;
}

const scanField = (scan: Scanner): Field => ({ column: scan.name(), path: scanPath(scan) });

function scanItem(scan: Scanner): SelectItem {
  scan.blanks();
  if (scan.take('*')) return { kind: 'all' };
  const spread = scan.take('...');
  let column = scan.name();
  let alias: string | undefined;
  // A single colon ends an alias, a double one starts a cast. `nom:name` gives the alias nom and
  // the column name, while in `id::text` the column stays id and the cast is read further down.
  if (!scan.peek('::') && scan.take(':')) {
    alias = column;
    scan.blanks();
    column = scan.name();
  }
  const hints: string[] = [];
  while (scan.take('!')) hints.push(scan.name());
  // A hint, a spread or an open bracket makes the item an embed. From here on a bracketed list is
  // read, so `books!inner` needs its brackets too.
  if (hints.length > 0 || spread || scan.peek('(')) {
    const hint = hints.find((name) => name !== 'inner' && name !== 'left');
    const items = scan.bracketed(() => scanItems(scan));
    return {
      ...{ kind: 'embed', target: column, alias, hint, spread, items },
      inner: hints.includes('inner'),
    };
  }
  const field = { column, path: scanPath(scan) };
  if (scan.match(/\.(sum|avg|min|max|count)\(\)/)) {
    throw new RestError(400, {
      code: 'PGRST123',
      message: 'Use of aggregate functions is not allowed',
    });
  }
  // The pattern admits letters, digits, underscores, spaces and one closing `[]`. `double
  // precision` and `text[]` fit; a type with brackets such as `numeric(10,2)` is not read to its
  // end and fails later. No quote can get into the cast.
  const cast = scan.take('::')
    ? (scan.match(/[\p{L}\p{N}_ ]+(\[\])?/u) ?? scan.fail('type'))
    : undefined;
  return { kind: 'field', field, alias, cast: cast?.trim() };
}

function scanItems(scan: Scanner): SelectItem[] {
  const items: SelectItem[] = [];
  scan.blanks();
  // `loans()` and an empty select both give an empty list; without this check `scanItem` would
  // look for a name.
  if (scan.done || scan.peek(')')) return items;
  do {
    items.push(scanItem(scan));
    scan.blanks();
  } while (scan.take(','));
  return items;
}

export function parseSelect(text: string): SelectItem[] {
  const scan = new Scanner(text, 'select parameter');
  const items = scanItems(scan);
  // A stray `)` at the top level ends `scanItems` early and is refused here.
  if (!scan.done) scan.fail('"," or end of input');
  return items;
}

export function parseNames(text: string, what: string): string[] {
  const scan = new Scanner(text, what);
  const names: string[] = [];
  do {
    scan.blanks();
    names.push(scan.name());
  } while (scan.take(','));
  if (!scan.done) scan.fail('"," or end of input');
  return names;
}

function scanList(scan: Scanner): string[] {
  scan.expect('(');
  // `in.()` is a list without values, not a list with one empty value.
  if (scan.take(')')) return [];
  const values: string[] = [];
  do values.push(scan.listed());
  while (scan.take(','));
  scan.expect(')');
  return values;
}

/** `not.eq.5`; inside a group the value ends where the next condition begins. */
function scanComparison(scan: Scanner, grouped: boolean): Omit<Filter, 'kind' | 'field'> {
  const not = scan.take('not.');
  // No letters at all give an empty operator, which is in none of the sets and so fails in the
  // same way as an unknown one.
  const operator = scan.match(/[a-z]+/) ?? '';
  if (!OPERATORS.has(operator)) scan.fail('operator (eq, gt, ...)');
  // The brackets count as an argument when a dot follows: `eq(any).{1,2}` has the argument any,
  // `fts(french).aubes` has french. In `in.(1,2)` the dot comes first, so nothing matches here.
  const argument = scan.match(/\([^)]*\)(?=\.)/)?.slice(1, -1);
  if (argument !== undefined) {
    const quantified = QUANTIFIED.has(operator) && /^(any|all)$/.test(argument);
    // A text search takes whatever argument is given as its language; the quantified operators
    // take `any` or `all`, and the others take no argument.
    if (!quantified && !SEARCHES.has(operator)) scan.fail('"."');
  }
  scan.expect('.');
  const common = SEARCHES.has(operator)
    ? { not, operator, language: argument }
    : { not, operator, quantifier: argument };
  if (operator === 'in') return { ...common, value: scanList(scan) };
  // Outside a group the value runs to the end of the text, so commas and brackets in `eq.Brume,
  // 100%` need no quotes.
  if (!grouped) return { ...common, value: scan.rest() };
  // Braces are read as one piece, so the comma in `tags.cs.{a,b}` does not start a new condition.
  return { ...common, value: scan.peek('{') ? scan.braces() : scan.listed() };
}

function scanGroup(scan: Scanner, kind: 'and' | 'or', not: boolean): Group {
  const conditions = scan.bracketed(() => {
    const found: Condition[] = [];
    do {
      scan.blanks();
      found.push(scanCondition(scan));
      scan.blanks();
    } while (scan.take(','));
    return found;
  });
  return { kind, not, conditions };
}

function scanCondition(scan: Scanner): Condition {
  // The bracket is looked at but not consumed, as `scanGroup` reads it. A column called `or` still
  // works: `or.eq.1` has no bracket after the word and is read as a filter.
  const group = scan.match(/(not\.)?(and|or)(?=\()/);
  if (group) return scanGroup(scan, group.endsWith('or') ? 'or' : 'and', group.startsWith('not.'));
  const field = scanField(scan);
  scan.expect('.');
  return { kind: 'filter', field, ...scanComparison(scan, true) };
}

/**
 * The text starts with its bracket, as in `(id.eq.1,id.eq.2)`; the word before it comes in as
 * `kind` and `not`.
 */
export function parseGroup(text: string, kind: 'and' | 'or', not: boolean): Group {
  const scan = new Scanner(text, 'logic tree');
  const group = scanGroup(scan, kind, not);
  if (!scan.done) scan.fail('end of input');
  return group;
}

export function parseFilter(field: Field, text: string): Filter {
  const scan = new Scanner(text, 'filter');
  const comparison = scanComparison(scan, false);
  // Matters for `in`, whose list can end before the text does, as in `in.(1,2)x`.
  if (!scan.done) scan.fail('end of input');
  return { kind: 'filter', field, ...comparison };
}

/** Whether a parameter of a procedure called by GET is a filter of its rows and no argument. */
export const looksLikeFilter = (text: string) =>
  OPERATORS.has(text.match(/^(?:not\.)?([a-z]+)(?:\([^)]*\))?\./)?.[1] ?? '');

export function parseOrder(text: string): Order[] {
  const scan = new Scanner(text, 'order');
  const orders: Order[] = [];
  do {
    scan.blanks();
    let relation: string | undefined;
    let field = scanField(scan);
    // `books(price)` orders by a column of an embedded row: what was read as a column turns out to
    // be the relation.
    if (field.path.length === 0 && scan.take('(')) {
      relation = field.column;
      field = scanField(scan);
      scan.expect(')');
    }
    // No direction means ascending. The direction has to come before the nulls:
    // `price.nullslast.desc` leaves `.desc` over and is refused.
    const descending = scan.match(/\.(asc|desc)/) === '.desc';
    const nulls = scan.match(/\.nulls(first|last)/)?.slice('.nulls'.length);
    orders.push({ relation, field, descending, nulls: nulls as Order['nulls'] });
    scan.blanks();
  } while (scan.take(','));
  if (!scan.done) scan.fail('"," or end of input');
  return orders;
}

/** `shop.owner.name` names the column `name` of the embedded `owner` in the embedded `shop`. */
export function parseKey(text: string): { embeds: string[]; field: Field } {
  const scan = new Scanner(text, 'filter');
  const embeds: string[] = [];
  let field = scanField(scan);
  // Names followed by a dot are embeds and the last one is the column, so `books.home.name` gives
  // the embeds books and home and the field name. A JSON path ends the loop, since an embed cannot
  // have one.
  while (field.path.length === 0 && scan.take('.')) {
    embeds.push(field.column);
    field = scanField(scan);
  }
  if (!scan.done) scan.fail('end of input');
  return { embeds, field };
}

export function parseCount(text: string, what: string): number {
  // Fifteen digits stay below the limit up to which a number is exact. A minus sign passes, so the
  // caller can receive a negative number.
  if (!/^-?\d{1,15}$/.test(text)) {
    throw parseError(`${what} parameter`, text, 1, `unexpected "${text[0] ?? ''}" expecting digit`);
  }
  return Number(text);
}
