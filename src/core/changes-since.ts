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
