import type { Json } from './database.gen';

/**
 * What a form changes of something that others change, too: sending all of it would undo what they did since
 * the form was opened. `read` gives the columns of the untouched form; where those break a rule that came
 * later, everything is sent. `together` names columns that make sense only with each other.
 */
export function changesSince<Columns extends object>(
  read: () => Columns,
  together: (keyof Columns)[][] = [],
): (now: Columns) => Partial<Columns> {
  let start: Partial<Columns> = {};
  try {
    start = read();
  } catch {
    // Nothing is known to be unchanged.
  }
  // What was sent may have arrived, though the answer was lost: typed back, it has to be sent again.
  const sent = new Set<keyof Columns>();
  return (now) => {
    const columns = Object.keys(now) as (keyof Columns)[];
    for (const column of columns) {
      if (JSON.stringify(now[column]) === JSON.stringify(start[column])) continue;
      for (const each of together.find((group) => group.includes(column)) ?? [column])
        sent.add(each);
    }
    return Object.fromEntries(
      columns.filter((column) => sent.has(column)).map((column) => [column, now[column]]),
    ) as Partial<Columns>;
  };
}

type Parts = Record<string, Json>;
const isObject = (value: unknown): value is Parts =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A change of what a team shares: `known` lets the database tell it from what others changed meanwhile. */
export interface SharedChange<Columns> {
  change: Partial<Columns>;
  /** Lists as the form knew them, and the parts of an object that it left as they were. */
  known: Parts;
}

/** The same for forms of which several people change one list or address at once: those are merged. */
export function sharedChangesSince<Columns extends object>(
  read: () => Columns,
  together?: (keyof Columns)[][],
): (now: Columns) => SharedChange<Columns> {
  let start: Partial<Columns> = {};
  try {
    start = read();
  } catch {
    // Nothing is known, and everything taken as it is.
  }
  const changes = changesSince(read, together);
  const sent: Partial<Columns>[] = [];
  return (now) => {
    const change = changes(now);
    const known: Parts = {};
    for (const column of Object.keys(change) as (keyof Columns & string)[]) {
      const [value, before] = [change[column], start[column]];
      // Perhaps it was stored, though the answer was lost.
      const earlier = sent.flatMap((other) => other[column] ?? []);
      if (Array.isArray(value) && Array.isArray(before)) {
        known[column] = [...before, ...earlier.filter((item) => !value.includes(item))];
      } else if (isObject(value) && isObject(before)) {
        known[column] = Object.fromEntries(
          Object.entries(before).filter(([part, old]) =>
            earlier.every((other) => (other as Parts)[part] === old),
          ),
        );
      }
    }
    sent.push(change);
    return { change, known };
  };
}
