import { unwrap } from './errors';

/** A hosted backend silently cuts longer results. */
const ROWS_PER_READ = 1000;

interface Paged<Row> {
  range(
    from: number,
    to: number,
  ): PromiseLike<{ data: Row[]; error: null } | { data: null; error: { message: string } }>;
}

/** Every row of a read, however many. The read needs an order in which no two rows are equal. */
export async function readAll<Row>(read: () => Paged<Row>): Promise<Row[]> {
  const rows: Row[] = [];
  for (;;) {
    const next = unwrap(await read().range(rows.length, rows.length + ROWS_PER_READ - 1)) as Row[];
    rows.push(...next);
    if (next.length < ROWS_PER_READ) return rows;
  }
}
