import type { Backend } from './backend.ts';

const MINUTE = 60_000;

interface Call {
  url: string;
  body: unknown;
  headers: Record<string, string>;
}

/** One round of the database's timed work, with the calls to server functions that it asks for. */
export async function runTimedWork(backend: Backend): Promise<void> {
  const { db, url, serviceKey } = backend;
  await db.query(
    `insert into vault.secrets (name, secret) values ('job_worker_url', $1), ('cron_secret', $2)
     on conflict (name) do update set secret = excluded.secret`,
    [url, serviceKey],
  );
  const jobs = await db.query<{ command: string }>(
    'select command from cron.job where active order by jobid',
  );
  // One that fails holds up no other.
  const failures: unknown[] = [];
  const note = (error: unknown) => failures.push(error);
  for (const { command } of jobs.rows) {
    const at = new Date(backend.now()).toISOString();
    await db.query(command.replace('now()', '$1'), [at]).catch(note);
  }
  const { rows } = await db.query<Call>(
    'delete from net.http_request_queue returning url, body, headers',
  );
  for (const { url, body, headers } of rows) {
    const call = async () => {
      const response = await fetch(url, { method: 'POST', headers, body: JSON.stringify(body) });
      if (!response.ok) console.error(`${url}: ${response.status} ${await response.text()}`);
    };
    await call().catch(note);
  }
  if (failures.length > 0) throw new AggregateError(failures);
}

/** Does the timed work now and every minute, as the hosted scheduler does. */
export function startTimers(backend: Backend): () => void {
  const run = () =>
    runTimedWork(backend).catch((error) => console.error('Timed work failed:', error));
  void run();
  const timer = setInterval(run, MINUTE);
  return () => clearInterval(timer);
}
