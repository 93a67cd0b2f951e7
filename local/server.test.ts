import { once } from 'node:events';
import { connect } from 'node:net';
import { expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { makePerson } from '../tests/person.ts';
import { testBackend } from '../tests/test-backend.ts';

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
