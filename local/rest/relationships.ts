import type { Catalog, ForeignKey } from './catalog.ts';
import { RestError } from './errors.ts';

type Pairs = [from: string, to: string][];

/** A way from the rows of one table to those of another. */
export interface Link {
  target: string;
  toOne: boolean;
  /** Columns that hold the same values on both sides; of the joining table, if there is one. */
  pairs: Pairs;
  via?: { table: string; pairs: Pairs };
  /** The foreign keys that make it. */
  keys: ForeignKey[];
}

const pairUp = (from: string[], to: string[]): Pairs =>
  from.map((column, index) => [column, to[index]!]);

const forwards = (key: ForeignKey): Link => ({
  target: key.target,
  toOne: true,
  pairs: pairUp(key.columns, key.targetColumns),
  keys: [key],
});

const backwards = (key: ForeignKey): Link => ({
  target: key.table,
  toOne: key.unique,
  pairs: pairUp(key.targetColumns, key.columns),
  keys: [key],
});

const across = (near: ForeignKey, far: ForeignKey): Link => ({
  target: far.target,
  toOne: false,
  pairs: pairUp(near.targetColumns, near.columns),
  via: { table: near.table, pairs: pairUp(far.columns, far.targetColumns) },
  keys: [near, far],
});

function linksFrom(catalog: Catalog, origin: string): Link[] {
  const own = catalog.foreignKeys.filter((key) => key.table === origin);
  const referring = catalog.foreignKeys.filter((key) => key.target === origin);
  const joined = referring
    .filter((near) => near.inPrimaryKey)
    .flatMap((near) =>
      catalog.foreignKeys
        .filter((far) => far.table === near.table && far !== near && far.inPrimaryKey)
        .map((far) => across(near, far)),
    );
  return [...own.map(forwards), ...referring.map(backwards), ...joined];
}

function isNamed(link: Link, origin: string, target: string, hint: string | undefined): boolean {
  const [key] = link.keys as [ForeignKey];
  const [pair] = link.pairs as [Pairs[number]];
  const single = !link.via && link.pairs.length === 1;
  // Of a key from a table to itself, the table's name means the rows that refer to this one, and the
  // column's name the row that this one refers to. Nothing else names either.
  if (link.target === origin) {
    if (!single || key.unique) return false;
    if (link.toOne) return hint === undefined && key.columns[0] === target;
    return target === origin && (hint === undefined || key.columns[0] === hint);
  }
  if (hint !== undefined) {
    if (link.target !== target) return false;
    if (link.via) return link.via.table === hint;
    return key.name === hint || (single && pair.includes(hint));
  }
  if (link.target === target) return true;
  if (link.via) return false;
  return key.name === target || (single && key.table === origin && pair[0] === target);
}

const describeKey = ({ name, table, columns, target, targetColumns }: ForeignKey) =>
  `${name} using ${table}(${columns.join(', ')}) and ${target}(${targetColumns.join(', ')})`;

function describe(link: Link, origin: string) {
  const [near, far] = link.keys as [ForeignKey, ForeignKey?];
  const ends = `${near.table === origin ? 'many' : 'one'}-to-${link.toOne ? 'one' : 'many'}`;
  return {
    cardinality: far ? 'many-to-many' : near.unique ? 'one-to-one' : ends,
    embedding: `${origin} with ${link.target}`,
    relationship: far
      ? `${near.table} using ${near.name}(${near.columns.join(', ')}) and ${far.name}(${far.columns.join(', ')})`
      : describeKey(near),
  };
}

/** The one link that an embed names by table, foreign key or column, and by its hint. */
export function findLink(
  catalog: Catalog,
  origin: string,
  target: string,
  hint: string | undefined,
): Link {
  const found = linksFrom(catalog, origin).filter((link) => isNamed(link, origin, target, hint));
  const [link, other] = found;
  if (!link) {
    const using = hint === undefined ? '' : ` using the hint '${hint}'`;
    throw new RestError(400, {
      code: 'PGRST200',
      message: `Could not find a relationship between '${origin}' and '${target}' in the schema cache`,
      details: `Searched for a foreign key relationship between '${origin}' and '${target}'${using} in the schema 'public', but no matches were found.`,
    });
  }
  if (!other) return link;
  const choices = found.map(
    ({ target: table, via, keys }) => `'${table}!${via?.table ?? keys[0]!.name}'`,
  );
  throw new RestError(300, {
    code: 'PGRST201',
    message: `Could not embed because more than one relationship was found for '${origin}' and '${target}'`,
    details: found.map((each) => describe(each, origin)),
    hint: `Try changing '${target}' to one of the following: ${choices.join(', ')}. Find the desired relationship in the 'details' key.`,
  });
}
