import { quote } from '../db.ts';
import type { Catalog } from './catalog.ts';
import { notEmbedded, RestError, unknownColumn } from './errors.ts';
import type { Condition, Field, FieldItem, Filter, Order } from './parse.ts';
import type { Link } from './relationships.ts';
import type { Embed, Node } from './tree.ts';

export const tableName = (name: string) => `public.${quote(name)}`;

const COMPARISONS: Record<string, string> = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  match: '~',
  imatch: '~*',
  isdistinct: 'is distinct from',
  cs: '@>',
  cd: '<@',
  ov: '&&',
  sl: '<<',
  sr: '>>',
  nxr: '&<',
  nxl: '&>',
  adj: '-|-',
};

const SEARCHES: Record<string, string> = {
  fts: 'to_tsquery',
  plfts: 'plainto_tsquery',
  phfts: 'phraseto_tsquery',
  wfts: 'websearch_to_tsquery',
};

const IS = ['null', 'not_null', 'true', 'false', 'unknown'];

export const arrayLiteral = (values: (string | null)[]) =>
  `{${values.map((value) => (value === null ? 'null' : `"${value.replace(/["\\]/g, '\\$&')}"`)).join(',')}}`;

const MAX_JSON_DEPTH = 500;

/** Whether JSON is nested more deeply than the local database survives reading. */
function isTooDeep(text: string): boolean {
  if (text.length < MAX_JSON_DEPTH || !/^\s*[[{]/.test(text)) return false;
  let depth = 0;
  let quoted = false;
  for (let at = 0; at < text.length && depth <= MAX_JSON_DEPTH; at++) {
    const char = text[at];
    if (quoted && char === '\\') at += 1;
    else if (char === '"') quoted = !quoted;
    else if (!quoted && (char === '[' || char === '{')) depth += 1;
    else if (!quoted && (char === ']' || char === '}')) depth -= 1;
  }
  return depth > MAX_JSON_DEPTH;
}

interface Output {
  value: string;
  name: string;
}

/**
 * Writes the SQL of one request. Names are those that the catalog knows; everything else from the
 * request is a bound value.
 */
export class Statement {
  readonly values: string[] = [];

  constructor(private readonly catalog: Catalog) {}

  bind(value: string): string {
    if (isTooDeep(value)) {
      throw new RestError(400, { code: '54001', message: 'stack depth limit exceeded' });
    }
    this.values.push(value);
    return `$${this.values.length}`;
  }

  column(node: Node, name: string): string {
    if (!node.relation.columns[name]) throw unknownColumn(node.relation.name, name);
    node.used.add(name);
    return `${node.alias}.${quote(name)}`;
  }

  private field(node: Node, { column, path }: Field): string {
    const base = this.column(node, column);
    if (path.length === 0) return base;
    const type = node.relation.columns[column]!.type;
    return path.reduce(
      (sql, { text, key }) =>
        `${sql}${text ? '->>' : '->'}${this.bind(key)}::${/^-?\d{1,9}$/.test(key) ? 'int' : 'text'}`,
      type === 'json' || type === 'jsonb' ? base : `to_jsonb(${base})`,
    );
  }

  private type(name: string): string {
    const array = name.endsWith('[]');
    const type = this.catalog.types[(array ? name.slice(0, -2) : name).toLowerCase()];
    if (!type) {
      throw new RestError(400, { code: '42704', message: `type "${name}" does not exist` });
    }
    return array ? `${type}[]` : type;
  }

  private selected(node: Node, { field, alias, cast }: FieldItem): Output {
    const { column, path } = field;
    const name = alias ?? path.findLast(({ key }) => !/^-?\d+$/.test(key))?.key ?? column;
    // `count` counts the rows where no column has that name.
    const counts = column === 'count' && path.length === 0 && !node.relation.columns.count;
    const value = counts ? 'count(*)' : this.field(node, field);
    return { value: cast ? `cast(${value} as ${this.type(cast)})` : value, name };
  }

  private link(node: Node, { pairs, via }: Link, embedded: Node): { from: string; on: string } {
    const from = `${tableName(embedded.relation.name)} ${embedded.alias}`;
    const nearAlias = via ? `"_via${embedded.alias.slice(1)}` : embedded.alias;
    const on = pairs.map(
      ([own, other]) => `${nearAlias}.${quote(other)} = ${this.column(node, own)}`,
    );
    if (!via) return { from, on: on.join(' and ') };
    on.push(
      ...via.pairs.map(
        ([own, other]) => `${nearAlias}.${quote(own)} = ${embedded.alias}.${quote(other)}`,
      ),
    );
    return { from: `${from}, ${tableName(via.table)} ${nearAlias}`, on: on.join(' and ') };
  }

  private exists(node: Node, embed: Embed): string {
    const { from, on } = this.link(node, embed.link, embed.node);
    return `exists (select from ${from} ${this.where(embed.node, on)})`;
  }

  private embedded(node: Node, embed: Embed): Output[] {
    const { from, on } = this.link(node, embed.link, embed.node);
    if (embed.spread) {
      return this.outputs(embed.node).map(({ value, name }) => ({
        value: `(select ${value} from ${from} ${this.where(embed.node, on)} limit 1)`,
        name,
      }));
    }
    const rows = `(${this.rows(embed.node, from, on)}) "_row"`;
    const value = embed.link.toOne
      ? `(select row_to_json("_row") from ${rows})`
      : `coalesce((select json_agg("_row") from ${rows}), '[]')`;
    return [{ value, name: embed.name }];
  }

  /** The select list of a node, its embedded rows among it. */
  private outputs(node: Node): Output[] {
    return node.items.flatMap((item) => {
      if (item.kind === 'embed') return this.embedded(node, item);
      if (item.kind === 'field') return [this.selected(node, item)];
      const names = Object.keys(node.relation.columns);
      return names.map((name) => ({ value: this.column(node, name), name }));
    });
  }

  private comparison(column: string, filter: Filter, type: string | undefined): string {
    const { operator, quantifier, language, value } = filter;
    if (Array.isArray(value)) return `${column} = any(${this.bind(arrayLiteral(value))})`;
    if (operator === 'is') {
      const word = value.toLowerCase();
      if (!IS.includes(word)) {
        throw new RestError(400, {
          code: 'PGRST100',
          message: `"failed to parse filter (is.${value})" (line 1, column 4)`,
          details: 'unexpected value expecting null, not_null, true, false or unknown',
        });
      }
      return `${column} is ${word.replace('_', ' ')}`;
    }
    const search = SEARCHES[operator];
    if (search) {
      const using = language ? `${this.bind(language)}::regconfig, ` : '';
      const text = type === 'tsvector' ? column : `to_tsvector(${using}${column})`;
      return `${text} @@ ${search}(${using}${this.bind(value)})`;
    }
    const given = this.bind(/like$/.test(operator) ? value.replaceAll('*', '%') : value);
    return `${column} ${COMPARISONS[operator]} ${quantifier ? `${quantifier}(${given})` : given}`;
  }

  private filter(node: Node, filter: Filter): string {
    const { column, path } = filter.field;
    const embed = node.embeds.find(({ name }) => name === column);
    if (embed && !node.relation.columns[column]) {
      const word = String(filter.value).toLowerCase();
      if (filter.operator !== 'is' || !/^(not_)?null$/.test(word)) {
        throw new RestError(400, {
          code: 'PGRST120',
          message: `Bad operator on the '${column}' embedded resource`,
          details: 'Only is null or not is null filters are allowed on embedded resources',
        });
      }
      const wanted = (word === 'not_null') !== filter.not;
      return `${wanted ? '' : 'not '}${this.exists(node, embed)}`;
    }
    const type = path.length === 0 ? node.relation.columns[column]?.type : undefined;
    const sql = this.comparison(this.field(node, filter.field), filter, type);
    return filter.not ? `not (${sql})` : `(${sql})`;
  }

  private condition(node: Node, condition: Condition): string {
    if (condition.kind === 'filter') return this.filter(node, condition);
    const parts = condition.conditions.map((each) => this.condition(node, each));
    return `${condition.not ? 'not ' : ''}(${parts.join(` ${condition.kind} `)})`;
  }

  where(node: Node, ...given: string[]): string {
    const conditions = [
      ...given,
      ...node.conditions.map((condition) => this.condition(node, condition)),
      ...node.embeds.filter(({ inner }) => inner).map((embed) => this.exists(node, embed)),
    ];
    return conditions.length > 0 ? `where ${conditions.join(' and ')}` : '';
  }

  private order(node: Node, { relation, field, descending, nulls }: Order): string {
    const direction = `${descending ? 'desc' : 'asc'}${nulls ? ` nulls ${nulls}` : ''}`;
    if (relation === undefined) return `${this.field(node, field)} ${direction}`;
    const embed = node.embeds.find(({ name }) => name === relation);
    if (!embed) throw notEmbedded(relation);
    if (!embed.link.toOne) {
      throw new RestError(400, {
        code: 'PGRST118',
        message: `A related order on '${relation}' is not possible`,
        details: `'${node.relation.name}' and '${relation}' do not form a many-to-one or one-to-one relationship`,
      });
    }
    const { from, on } = this.link(node, embed.link, embed.node);
    const value = this.field(embed.node, field);
    return `(select ${value} from ${from} ${this.where(embed.node, on)} limit 1) ${direction}`;
  }

  /** The rows of a node, out of what `from` names and where `on` holds. */
  rows(node: Node, from: string, ...on: string[]): string {
    const list = this.outputs(node).map(({ value, name }) => `${value} as ${quote(name)}`);
    const where = this.where(node, ...on);
    const orders = node.orders.map((order) => this.order(node, order));
    return [
      `select ${list.join(', ')} from ${from} ${where}`,
      orders.length > 0 ? `order by ${orders.join(', ')}` : '',
      node.limit === undefined ? '' : `limit ${node.limit}`,
      node.offset > 0 ? `offset ${node.offset}` : '',
    ].join(' ');
  }
}
