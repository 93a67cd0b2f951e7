import { createHash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { PGlite, type Results, type Transaction } from '@electric-sql/pglite';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import { dropHalfMessage, Pipeline, type Row } from './pipeline.ts';

const here = dirname(fileURLToPath(import.meta.url));
export const PLATFORM = join(here, 'platform');
export const MIGRATIONS = join(here, '..', 'supabase', 'migrations');

// PGlite starts with debug messages on, which cost more than most queries, and table scans off.
const SESSION = `
  set search_path = public, extensions;
  set timezone = 'UTC';
  set client_min_messages = notice;
  set log_min_messages = fatal;
  set enable_seqscan = on;
  set jit = off`;

/** A name as SQL, whatever it holds. */
export const quote = (name: string) => `"${name.replaceAll('"', '""')}"`;

/** Who a transaction runs as. Without one it runs as the owner, past every row rule. */
export interface Caller {
  role: 'anon' | 'authenticated' | 'service_role';
  /** The verified token's claims, as `auth.jwt()` gives them to rules and procedures. */
  claims?: Record<string, unknown>;
  /** Request headers, method and path that procedures may read through `current_setting`. */
  headers?: Record<string, string>;
  method?: string;
  path?: string;
}

/** Role and claims for the rest of the transaction. */
export const becoming = (caller: Caller, readOnly: boolean): [sql: string, values: string[]] => [
  `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true),
          set_config('request.headers', $3, true), set_config('request.method', $4, true),
          set_config('request.path', $5, true), set_config('transaction_read_only', $6, true)`,
  [
    caller.role,
    JSON.stringify({ ...caller.claims, role: caller.role }),
    JSON.stringify(caller.headers ?? {}),
    caller.method ?? '',
    caller.path ?? '',
    readOnly ? 'on' : 'off',
  ],
];

export interface Question {
  sql: string;
  values: string[];
  /** Whether the database refuses to change anything for it. */
  readOnly: boolean;
  /** A function that the caller has to pass first. */
  preRequest?: string | null;
}

export type Tx = Pick<Transaction, 'query' | 'exec'>;

export interface OpenOptions {
  /** A folder that keeps the data; without one the database lives in memory. */
  dataDir?: string;
  /** A dump of `Database.dump` to start from, in place of running the migrations. */
  snapshot?: Blob;
  /** Called when the database has died, as it does of a recursion without end. */
  onDatabaseLost?: () => void;
}

export function sqlFiles(folder: string): string[] {
  return readdirSync(folder)
    .filter((name) => name.endsWith('.sql'))
    .sort()
    .map((name) => join(folder, name));
}

const schemaFiles = () => [...sqlFiles(PLATFORM), ...sqlFiles(MIGRATIONS)];

/** Changes whenever the schema does, so that an old snapshot or data folder is recognised. */
export function schemaFingerprint(): string {
  const hash = createHash('sha256');
  for (const file of schemaFiles()) hash.update(readFileSync(file));
  return hash.digest('hex').slice(0, 16);
}

/** Listens where all statements pass: whoever asked may take the error for a refusal. */
function noticeDeath(pg: PGlite, onDatabaseLost: () => void): void {
  const send = pg.execProtocolRawSync.bind(pg);
  pg.execProtocolRawSync = (message) => {
    try {
      return send(message);
    } catch (error) {
      if (error instanceof WebAssembly.RuntimeError) onDatabaseLost();
      throw error;
    }
  };
}

export class Database {
  private readonly pipeline: Pipeline;

  private constructor(readonly pg: PGlite) {
    this.pipeline = new Pipeline(pg);
  }

  static async open(options: OpenOptions = {}): Promise<Database> {
    if (options.dataDir) mkdirSync(options.dataDir, { recursive: true });
    const pg = await PGlite.create({
      dataDir: options.dataDir,
      loadDataDir: options.snapshot,
      extensions: { pgcrypto, pg_trgm },
    });
    if (options.onDatabaseLost) noticeDeath(pg, options.onDatabaseLost);
    await pg.exec(SESSION);
    const db = new Database(pg);
    const { rows } = await pg.query(`select from pg_roles where rolname = 'authenticated'`);
    if (rows.length === 0) {
      await db.migrate();
      // Lists of the types that were just made are not known to the client yet.
      await pg.refreshArrayTypes();
    }
    return db;
  }

  private async migrate(): Promise<void> {
    // All or nothing: a start that is broken off leaves an empty folder, not half a schema.
    await this.pg.exec('begin');
    for (const file of schemaFiles()) {
      try {
        await this.pg.exec(readFileSync(file, 'utf8'));
      } catch (error) {
        await this.pg.exec('rollback');
        const { message, position, where } = error as {
          message: string;
          position?: string;
          where?: string;
        };
        const line = position
          ? readFileSync(file, 'utf8').slice(0, Number(position)).split('\n').length
          : '?';
        throw new Error(`${file}:${line}: ${message}${where ? `\n${where}` : ''}`);
      }
    }
    await this.pg.exec('commit');
  }

  /**
   * Runs `work` in one transaction as the caller. Role and claims end with the transaction, and
   * transactions run one after the other, so no request ever sees another's.
   */
  async run<T>(caller: Caller | null, work: (tx: Tx) => Promise<T>): Promise<T> {
    return (await this.pg.transaction(async (tx) => {
      if (caller) {
        await this.pipeline.run(becoming(caller, false)).finally(() => this.pipeline.end('commit'));
      }
      return work(tx).catch((error) => {
        dropHalfMessage();
        throw error;
      });
    })) as T;
  }

  /**
   * One statement as the caller in a transaction of its own, with the fewest exchanges: a request
   * costs a third of what `run` takes. What `take` raises undoes the statement.
   */
  ask<T>(caller: Caller, question: Question, take: (row: Row) => T): Promise<T> {
    const { sql, values, readOnly, preRequest } = question;
    const first: [string, string[]][] = preRequest ? [[`select ${preRequest}()`, []]] : [];
    return this.pg._runExclusiveTransaction(async () => {
      let how: 'commit' | 'rollback' = 'rollback';
      try {
        const answer = take(
          await this.pipeline.run(becoming(caller, readOnly), ...first, [sql, values]),
        );
        how = 'commit';
        return answer;
      } finally {
        await this.pipeline.end(how);
      }
    });
  }

  /** One statement as the owner: for the stand-ins' own tables and for tests' fixtures. */
  query<T = Record<string, unknown>>(sql: string, params?: unknown[]): Promise<Results<T>> {
    return this.pg.query<T>(sql, params).catch((error) => {
      dropHalfMessage();
      throw error;
    });
  }

  dump(): Promise<Blob> {
    return this.pg.dumpDataDir('none') as Promise<Blob>;
  }

  close(): Promise<void> {
    return this.pg.close();
  }
}
