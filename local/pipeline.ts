import { type messages, type PGlite, protocol } from '@electric-sql/pglite';

const { serialize } = protocol;

/** A value that PGlite can't write leaves half a message behind, which would spoil the next one. */
export function dropHalfMessage(): void {
  serialize.bind({});
}

/** More statements than the system has; a caller who makes up new ones pushes out the old. */
const MAX_PREPARED = 500;

export type Row = Record<string, string | null>;

/**
 * Statements to the database in its own protocol: several in one exchange, and each text parsed
 * and planned once. Only for use while nobody else may speak to the database.
 */
export class Pipeline {
  private readonly names = new Map<string, string>();
  /** Messages that take back statements no longer needed; they go out with the next ones. */
  private closing: Uint8Array[] = [];
  private count = 0;

  constructor(private readonly pg: PGlite) {}

  /** Runs the statements up to the next `end` as one transaction; gives the last one's first row. */
  async run(...statements: [sql: string, values: string[]][]): Promise<Row> {
    const unknown = statements.map(([sql]) => sql).filter((sql) => !this.names.has(sql));
    const sent = statements.flatMap(([sql, values]) => this.statement(sql, values));
    try {
      return firstRow(await this.send([...this.closing.splice(0), ...sent]));
    } catch (error) {
      // How far the database came is not known, so what was new starts afresh.
      for (const sql of unknown) this.forget(sql);
      throw error;
    }
  }

  async end(how: 'commit' | 'rollback'): Promise<void> {
    const undo = [serialize.parse({ text: 'rollback' }), serialize.bind({}), serialize.execute({})];
    await this.send([...(how === 'rollback' ? undo : []), serialize.sync()]);
  }

  private forget(sql: string): void {
    const name = this.names.get(sql);
    if (name) this.closing.push(serialize.close({ type: 'S', name }));
    this.names.delete(sql);
  }

  private statement(sql: string, values: string[]): Uint8Array[] {
    const known = this.names.get(sql);
    const [oldest] = this.names.keys();
    if (!known && oldest && this.names.size >= MAX_PREPARED) this.forget(oldest);
    const name = known ?? `s${++this.count}`;
    // Set anew at each use, so that the first is always the one unused for longest.
    this.names.delete(sql);
    this.names.set(sql, name);
    return [
      ...(known ? [] : [serialize.parse({ name, text: sql })]),
      serialize.bind({ statement: name, values }),
      serialize.describe({ type: 'P' }),
      serialize.execute({}),
    ];
  }

  private async send(sent: Uint8Array[]) {
    return (await this.pg.execProtocol(Buffer.concat(sent))).messages;
  }
}

function firstRow(received: messages.BackendMessage[]): Row {
  const columns = received.findLast((message) => message.name === 'rowDescription');
  const row = received.findLast((message) => message.name === 'dataRow');
  const { fields } = columns as messages.RowDescriptionMessage;
  const values = (row as messages.DataRowMessage).fields;
  return Object.fromEntries(fields.map(({ name }, index) => [name, values[index] ?? null]));
}
