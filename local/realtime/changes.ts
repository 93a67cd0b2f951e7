/*
 * Passes queued row changes on to subscribers. Adding and removing subscribers keeps a count per
 * table, mirrored in realtime.watched; a notification makes deliverAll empty the queue and hand
 * over each change in order of id. A subscriber gets a change only if the token is still valid, a
 * subscription wants it and the row rules show the row, and then only with the columns its role
 * may read.
 */
import type { Backend } from '../backend.ts';
import { type Caller, quote } from '../db.ts';
import type { Claims } from '../tokens.ts';
import { type Filter, matches } from './filters.ts';
import type { Table } from './tables.ts';

type Row = Record<string, unknown>;

interface Change {
  entity: number;
  type: 'INSERT' | 'UPDATE' | 'DELETE';
  record: Row | null;
  old_record: Row | null;
  committed_at: string;
}

export interface Subscription {
  id: number;
  table: Table;
  event: string;
  /** All of them hold for the rows that are wanted. */
  filters: Filter[];
}

/** Somebody who follows rows: what for, and as whom. */
export interface Subscriber {
  /**
   * The connection replaces these when a token is renewed, so they are read anew for each change.
   */
  claims: Claims;
  subscriptions: Subscription[];
  receive(ids: number[], data: unknown): void;
}

/**
 * A missing row or column gives null, so that each name asked for is present in the result.
 */
const pick = (row: Row | null, columns: { name: string }[]): Row =>
  Object.fromEntries(columns.map(({ name }) => [name, row?.[name] ?? null]));

/** Hands queued row changes to those who follow them and may see them. */
export class Changes {
  private readonly subscribers = new Set<Subscriber>();
  /**
   * Subscriptions per table, not subscribers: one subscriber with two on the same table counts
   * twice.
   */
  private readonly watched = new Map<number, number>();
  private listening: Promise<unknown> | undefined;
  private running = false;
  private more = false;
  private closed = false;

  constructor(private readonly backend: Backend) {}

  async add(subscriber: Subscriber): Promise<void> {
    // Callers share one promise, so the tables are cleared once. It has to be awaited before
    // anything is added, because listen() empties realtime.watched and would take the new row with
    // it.
    this.listening ??= this.listen();
    await this.listening;
    this.subscribers.add(subscriber);
    for (const { table } of subscriber.subscriptions) {
      const count = this.watched.get(table.entity) ?? 0;
      // Raised before the insert is awaited, so that another add meanwhile sees 1 and doesn't
      // insert the table again.
      this.watched.set(table.entity, count + 1);
      if (count === 0) await this.query('insert into realtime.watched values ($1)', [table.entity]);
    }
  }

  async remove(subscriber: Subscriber): Promise<void> {
    // A second removal must not lower the counts again.
    if (!this.subscribers.delete(subscriber)) return;
    for (const { table } of subscriber.subscriptions) {
      const count = (this.watched.get(table.entity) ?? 0) - 1;
      this.watched.set(table.entity, count);
      if (count === 0) {
        await this.query('delete from realtime.watched where entity = $1', [table.entity]);
      }
    }
  }

  close(): void {
    // From here on query() gives an empty list without asking the database.
    this.closed = true;
    this.subscribers.clear();
  }

  private async listen(): Promise<void> {
    // What an earlier run left behind, whose subscribers are gone.
    await this.query('delete from realtime.watched');
    await this.query('delete from realtime.changes');
    await this.backend.db.pg.listen('realtime_changes', () => void this.deliverAll());
  }

  private async query<T = Row>(sql: string, params?: unknown[]): Promise<T[]> {
    return this.closed ? [] : (await this.backend.db.query<T>(sql, params)).rows;
  }

  /** One at a time, so that everybody hears of changes in their order. */
  private async deliverAll(): Promise<void> {
    // Set before the check: a notification during a pass returns at once, but makes the running
    // loop read the queue again.
    this.more = true;
    if (this.running) return;
    this.running = true;
    try {
      while (this.more && !this.closed) {
        // Cleared before the query, since clearing it afterwards would lose a notification that
        // came in between.
        this.more = false;
        // Taking and reading in one statement leaves a change queued meanwhile for the next pass.
        // The order by is needed because returning promises no order.
        const changes = await this.query<Change>(
          `with taken as (delete from realtime.changes returning *)
           select entity::int8, type, record, old_record, to_json(committed_at) #>> '{}' as committed_at
           from taken order by id`,
        );
        for (const change of changes) await this.deliver(change);
      }
    } catch (error) {
      if (!this.closed) console.error('Realtime:', error);
    } finally {
      this.running = false;
    }
  }

  private async deliver(change: Change): Promise<void> {
    // Kept for this one change: subscribers with identical claims share one question to the
    // database.
    const visibility = new Map<string, Promise<boolean>>();
    // A copy, as subscribers may come and go while the loop waits.
    for (const subscriber of [...this.subscribers]) {
      const { claims } = subscriber;
      // exp is in seconds and now() in milliseconds. The subscriber is skipped, not removed, so a
      // renewed token hears later changes.
      if (claims.exp !== undefined && claims.exp * 1000 <= this.backend.now()) continue;
      const wanted = await this.wantedBy(subscriber, change);
      const table = wanted[0]?.table;
      if (!table) continue;
      const key = JSON.stringify(claims);
      const visible = visibility.get(key) ?? this.isVisible(table, change, claims);
      visibility.set(key, visible);
      if (!(await visible)) continue;
      subscriber.receive(
        wanted.map(({ id }) => id),
        messageOf(table, change, claims.role),
      );
    }
  }

  private async wantedBy(subscriber: Subscriber, change: Change): Promise<Subscription[]> {
    const wanted: Subscription[] = [];
    for (const subscription of subscriber.subscriptions) {
      const { table, event, filters } = subscription;
      if (table.entity !== change.entity) continue;
      if (event !== '*' && event !== change.type) continue;
      // A deletion has no new record, so filters see the kept columns of the old one; a filter on
      // another column finds no value and fails.
      const row = change.record ?? knownOldRow(table, change);
      const fits = await Promise.all(filters.map((each) => matches(this.backend.db, each, row)));
      // Without filters the list is empty and every row fits.
      if (fits.every(Boolean)) wanted.push(subscription);
    }
    return wanted;
  }

  /** Whether the row rules show the row to this person. A deleted row can't be asked about. */
  private async isVisible(table: Table, change: Change, claims: Claims): Promise<boolean> {
    if (change.type === 'DELETE') return true;
    const keys = table.columns.filter(({ isKey }) => isKey);
    // Without a key the row can't be singled out, so nobody is shown it.
    if (keys.length === 0) return false;
    const condition = keys
      .map(({ name, type }, i) => `${quote(name)} = $${i + 1}::text::${quote(type)}`)
      .join(' and ');
    const sql = `select 1 from ${quote(table.schema)}.${quote(table.name)} where ${condition}`;
    const values = keys.map(({ name }) => String(change.record?.[name]));
    try {
      const caller: Caller = { role: claims.role as Caller['role'], claims };
      // Asked as the subscriber, so that the table's own rules decide. They see the row as it is
      // now: if it has been deleted since, nothing is found and the change is not delivered.
      const { rows } = await this.backend.db.run(caller, (tx) => tx.query(sql, values));
      return rows.length > 0;
    } catch {
      // An error, such as a role without the right to read the table, counts as not visible.
      return false;
    }
  }
}

const knownOldRow = (table: Table, change: Change): Row =>
  pick(
    change.old_record,
    table.columns.filter(({ isKept }) => isKept),
  );

/** As hosted: the columns that the role may read, and of the old row no more than its key. */
function messageOf(table: Table, change: Change, role: string) {
  // Keys are taken from the readable columns, so a key that the role may not read stays out of
  // old_record too.
  const columns = table.columns.filter(({ readers }) => readers.includes(role));
  const keys = columns.filter(({ isKey }) => isKey);
  return {
    schema: table.schema,
    table: table.name,
    commit_timestamp: change.committed_at,
    type: change.type,
    columns: columns.map(({ name, type }) => ({ name, type })),
    ...(change.type === 'DELETE' ? {} : { record: pick(change.record, columns) }),
    ...(change.type === 'INSERT' ? {} : { old_record: pick(change.old_record, keys) }),
    errors: null,
  };
}
