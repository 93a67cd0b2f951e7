import { execFile } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { startTestBackend } from '../tests/backend.ts';
import { makePerson } from '../tests/person.ts';
import { testBackend } from '../tests/test-backend.ts';
import { runTimedWork } from './timers.ts';

const backend = await testBackend();

const isWell = async () => (await fetch(`${backend.url}/auth/v1/settings`)).ok;

/** Sends bytes as they are, and gives the first line of the answer. */
async function sendRaw(text: string): Promise<string> {
  const socket = connect(Number(new URL(backend.url).port), '127.0.0.1');
  let answer = '';
  socket.on('data', (data) => {
    answer += data;
    socket.end();
  });
  socket.write(text);
  await once(socket, 'close');
  return answer.split('\r\n')[0]!;
}

it('answers requests that have no valid form', async () => {
  expect(await sendRaw('GET // HTTP/1.1\r\nHost: x\r\n\r\n')).toContain('400');
  expect(await sendRaw('TRACE / HTTP/1.1\r\nHost: x\r\n\r\n')).toContain('400');
  const upgrade = 'Upgrade: websocket\r\nConnection: Upgrade';
  expect(await sendRaw(`GET // HTTP/1.1\r\nHost: x\r\n${upgrade}\r\n\r\n`)).toBe('');
  expect(await isWell()).toBe(true);
});

it('keeps the sent codes from pages of other origins', async () => {
  const { headers } = await fetch(`${backend.url}/outbox`, {
    headers: { origin: 'https://a.test' },
  });
  expect(headers.get('access-control-allow-origin')).toBe(backend.url);
});

it('refuses storage calls with a wrong body, and goes on working', async () => {
  const { token } = await makePerson(backend);
  const calls: [method: string, path: string, body: string, type?: string][] = [
    ['POST', 'sign/app-assets', '{"paths":5,"expiresIn":60}'],
    ['POST', 'sign/app-assets/a', 'null'],
    ['POST', 'list/app-assets', '{'],
    ['DELETE', 'app-assets', '{"prefixes":"a"}'],
    ['POST', 'app-assets/a.png', 'no form', 'multipart/form-data; boundary=x'],
    ['POST', 'app-assets/%E0%A4%A', 'x'],
  ];
  for (const [method, path, body, type = 'application/json'] of calls) {
    const { status } = await fetch(`${backend.url}/storage/v1/object/${path}`, {
      method,
      body,
      headers: { authorization: `Bearer ${token}`, 'content-type': type },
    });
    expect([path, status]).toEqual([path, 400]);
  }
  expect((await backend.db.query('select 1')).rows).toHaveLength(1);
});

it('outlives websocket messages of every kind', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const address = `${backend.url.replace('http', 'ws')}/realtime/v1/websocket`;
  for (const message of ['null', '["1","1","realtime:a","phx_join",null]', 'x'.repeat(2e6)]) {
    const socket = new WebSocket(`${address}?vsn=2.0.0&apikey=${backend.anonKey}`);
    await once(socket, 'open');
    socket.send(message);
    socket.close();
    await once(socket, 'close');
  }
  expect(await isWell()).toBe(true);
  log.mockRestore();
});

it('does all timed work, though some of it fails', async () => {
  await backend.db.pg.exec(`
    create table done (at timestamptz);
    insert into cron.job (jobname, schedule, command) values
      ('first', '* * * * *', 'select 1 / 0'), ('second', '* * * * *', 'insert into done values (now())');
    insert into net.http_request_queue (url, body, headers) values ('http://localhost:1', '{}', '{}')`);
  await expect(runTimedWork(backend)).rejects.toThrow(AggregateError);
  expect((await backend.db.query('select from done')).rows).toHaveLength(1);
});

it('tells when the database has died', async () => {
  const onDatabaseLost = vi.fn();
  const { db } = await startTestBackend({ onDatabaseLost });
  await db.pg.exec(`
    create function endless(n int) returns int language plpgsql as
      'begin return endless(n + 1); end'`);
  await expect(db.query('select endless(1)')).rejects.toThrow();
  expect(onDatabaseLost).toHaveBeenCalled();
});

it.each([
  ['a crash', `process.send('up', () => (again ? process.exit(0) : fail()))`, 0, '--fresh,-'],
  ['a kill', `again ? process.exit(0) : process.kill(process.pid, 'SIGKILL')`, 0, '--fresh,-'],
  ['a refusal to start', 'process.exit(3)', 3, '--fresh'],
  ['an end on request', `process.kill(process.pid, 'SIGTERM')`, 1, '--fresh'],
])('after %s it begins again, or not', async (_, code, exitCode, runs) => {
  const folder = mkdtempSync(join(tmpdir(), 'keep-running-'));
  const module = join(folder, 'system.mjs');
  writeFileSync(
    module,
    `const option = process.argv[2] ?? '-';
     const again = option === '-';
     process.stdout.write(option + ',');
     ${code}`,
  );
  const keeper = join(import.meta.dirname, 'keep-running.mjs');
  const start = `import(${JSON.stringify(keeper)}).then(({ keepRunning }) =>
    keepRunning(${JSON.stringify(module)}, ['--fresh']))`;
  const outcome = await new Promise((resolve) => {
    const keeping = execFile(process.execPath, ['--eval', start], (_, stdout) =>
      resolve([keeping.exitCode, stdout]),
    );
  });
  expect(outcome).toEqual([exitCode, `${runs},`]);
  rmSync(folder, { recursive: true });
});
