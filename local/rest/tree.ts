/*
 * Builds the tree of tables that a request reads, in two steps that must run in this order.
 * `plantTree` turns the select text into nested nodes and resolves each embed to a link between
 * tables. `applyParameters` then walks that tree by the embed names in each parameter's key and
 * changes the nodes in place, so a parameter can only reach what the select has embedded.
 */
import type { Catalog, Relation } from './catalog.ts';
import { notEmbedded, RestError } from './errors.ts';
import {
  type Condition,
  type EmbedItem,
  type FieldItem,
  type Order,
  parseCount,
  parseFilter,
  parseGroup,
  parseKey,
  parseOrder,
  parseSelect,
  type SelectItem,
} from './parse.ts';
import { findLink, type Link } from './relationships.ts';

/** The rows that a request asks of one table, with those that it embeds in them. */
export interface Node {
  relation: Relation;
  alias: string;
  items: ({ kind: 'all' } | FieldItem | Embed)[];
  embeds: Embed[];
  conditions: Condition[];
  orders: Order[];
  limit?: number;
  offset: number;
  /** The columns that the finished statement reads. */
  used: Set<string>;
}

export interface Embed extends Omit<EmbedItem, 'items'> {
  name: string;
  link: Link;
  node: Node;
}

const RESERVED = new Set(['select', 'columns', 'on_conflict']);
const MODIFIERS = new Set(['order', 'limit', 'offset']);

export function plantTree(catalog: Catalog, root: Relation, select: string): Node {
  // Shared by the whole recursion, so that aliases stay unique across nested tables, even when one
  // table appears twice: the root is `"_1"`, its first embed `"_2"`.
  let count = 0;
  const plant = (relation: Relation, items: SelectItem[]): Node => {
    count += 1;
    const node: Node = {
      relation,
      alias: `"_${count}"`,
      items: [],
      embeds: [],
      conditions: [],
      orders: [],
      offset: 0,
      used: new Set(),
    };
    for (const item of items) {
      if (item.kind !== 'embed') {
        node.items.push(item);
        continue;
      }
      const { items: below, ...rest } = item;
      const link = findLink(catalog, relation.name, item.target, item.hint);
      if (item.spread && !link.toOne) {
        throw new RestError(400, {
          code: 'PGRST119',
          message: `A spread operation on '${item.target}' is not possible`,
          details: `'${relation.name}' and '${item.target}' do not form a many-to-one or one-to-one relationship`,
        });
      }
      const name = item.alias ?? item.target;
      // Names must differ within a node, because filters and orders look an embed up by its name.
      // Embedding a table twice therefore needs an alias.
      if (node.embeds.some((other) => other.name === name)) {
        throw new RestError(400, {
          code: '42712',
          message: `table name "${relation.name}_${name}_1" specified more than once`,
        });
      }
      // The table comes from the link, as `item.target` may be the name of a foreign key or of a
      // column.
      const child = plant(catalog.relations[link.target]!, below);
      const embed = { ...rest, name, link, node: child };
      node.embeds.push(embed);
      // Without columns an embed only filters.
      if (below.length > 0) node.items.push(embed);
    }
    return node;
  };
  return plant(root, parseSelect(select));
}

function nodeAt(root: Node, path: string[]): Node {
  let node = root;
  for (const name of path) {
    // The table's own name still works when the embed has an alias; the first match wins.
    const embed = node.embeds.find((each) => each.name === name || each.target === name);
    if (!embed) throw notEmbedded(name);
    node = embed.node;
  }
  return node;
}

/** Hangs filters, orders and limits on the nodes that the parameters' names lead to. */
export function applyParameters(root: Node, parameters: Iterable<[string, string]>): void {
  for (const [key, value] of parameters) {
    if (RESERVED.has(key)) continue;
    const { embeds, field } = parseKey(key);
    const { column } = field;
    if (column === 'and' || column === 'or') {
      // A trailing `not` negates the group and is no embed: `['chapters', 'not']` leads to the
      // node of `chapters`.
      const not = embeds.at(-1) === 'not';
      const node = nodeAt(root, not ? embeds.slice(0, -1) : embeds);
      node.conditions.push(parseGroup(value, column, not));
      continue;
    }
    const node = nodeAt(root, embeds);
    // Conditions add up over repeated parameters, whereas a later order, limit or offset replaces
    // the earlier one. A negative offset counts as 0.
    if (!MODIFIERS.has(column)) node.conditions.push(parseFilter(field, value));
    else if (column === 'order') node.orders = parseOrder(value);
    else if (column === 'limit') node.limit = parseCount(value, 'limit');
    else node.offset = Math.max(0, parseCount(value, 'offset'));
  }
}
