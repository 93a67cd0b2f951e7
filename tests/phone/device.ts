import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { inspect } from 'node:util';
import vm from 'node:vm';
import { buildSync } from 'esbuild';
import { onTestFinished, vi } from 'vitest';
import WebSocket from 'ws';
import type { Backend } from '../../local/backend.ts';
import type { Host, Reply } from './android/host.ts';
import type { startAndroid, View } from './android/start.ts';

const { PHONE_BUNDLE } = process.env;
if (!PHONE_BUNDLE) throw new Error('scripts/phone.mjs makes the app and runs these tests');
const app = new vm.Script(readFileSync(PHONE_BUNDLE, 'utf8'), { filename: 'app.js' });

const { outputFiles } = buildSync({
  entryPoints: [join(import.meta.dirname, 'android/start.ts')],
  bundle: true,
  write: false,
  format: 'iife',
  globalName: 'android',
  logLevel: 'error',
});
const android = new vm.Script(`${outputFiles[0]!.text}; android.startAndroid`);

/** For how long nothing may happen until a screen counts as complete. */
const QUIET_MS = 250;
/** A busy machine is not a fault. */
const PATIENCE = { timeout: 60_000, interval: 50 };

const PUSH_SERVICE = 'https://exp.host/';

/** Stands in for the service that sends the push messages. */
const pushServiceReply = (url: string): Reply => ({
  ...{ url, status: 200, statusText: 'OK', redirected: false, headers: [] },
  body: Buffer.from('{"data":{"expoPushToken":"ExponentPushToken[phone]"}}'),
});

interface Options {
  /** The link that starts the app. */
  link?: string;
  /** What the push message is about whose press starts the app. */
  push?: Record<string, string>;
  /** What another phone kept: the app is started again on that one. */
  kept?: Map<string, string>;
  answers?: Host['answers'];
}

/**
 * A phone without a screen, with the app running. React Native's own renderer, timers and network code run in an
 * engine of their own; only Android's side of them is played.
 */
export async function openPhone(
  { url, anonKey }: Pick<Backend, 'url' | 'anonKey'>,
  { link, push, kept = new Map(), answers = {} }: Options = {},
) {
  const faults: string[] = [];
  const done: string[] = [];
  const timers = new Map<number, NodeJS.Timeout>();
  const sockets = new Map<number, WebSocket>();
  let isOn = true;
  let lastTimer = 0;
  let waiting = 0;
  let lastWork = Date.now();
  let place = 'start';

  function fault(kind: string, reason: unknown) {
    if (isOn) faults.push(`${place}: ${kind}: ${wordsOf(reason)}`);
  }
  const inApp =
    <Args extends unknown[]>(run: (...args: Args) => void) =>
    (...args: Args) => {
      if (!isOn) return;
      try {
        run(...args);
      } catch (error) {
        fault('exception', error);
      }
    };
  const keep = (timer: NodeJS.Timeout) => {
    timers.set(++lastTimer, timer);
    return lastTimer;
  };

  const host: Host = {
    settings: { backendUrl: url, anonKey, publicOrigin: 'https://app.test', imageResizing: 'on' },
    kept,
    link: link ?? null,
    push: push ?? null,
    fault,
    did: (what) => done.push(what),
    answers,
    setTimeout: (run, ms = 0, ...args) => keep(setTimeout(inApp(run), ms, ...args)),
    setInterval: (run, ms = 0) => keep(setInterval(inApp(run), ms)),
    clearTimeout(timer) {
      clearTimeout(timers.get(timer));
      timers.delete(timer);
    },
    now: () => performance.now(),
    fetch(address, { method, headers, redirect }, body) {
      const abort = new AbortController();
      const ask = async (): Promise<Reply | string> => {
        if (device.isOffline) return 'no network';
        if (address.startsWith(PUSH_SERVICE)) return pushServiceReply(address);
        if (!address.startsWith(url)) return 'this phone only reaches the backend';
        waiting++;
        try {
          const sent = { method, headers, redirect, body, signal: abort.signal };
          const reply = await fetch(address, sent as RequestInit);
          const { status, statusText, redirected } = reply;
          const content = new Uint8Array(await reply.arrayBuffer());
          return {
            ...{ status, statusText, redirected, url: reply.url },
            headers: [...reply.headers],
            body: content,
          };
        } catch (error) {
          return String(error);
        } finally {
          waiting--;
          lastWork = Date.now();
        }
      };
      return { reply: ask(), cancel: () => abort.abort() };
    },
    socket: {
      connect(id, address) {
        const socket = new WebSocket(address);
        sockets.set(id, socket);
        const tell = (event: string, data: object) =>
          inApp(() => phone.tell(event, { id, ...data }));
        socket.on('open', tell('websocketOpen', { protocol: '' }));
        socket.on('message', (data) =>
          tell('websocketMessage', { type: 'text', data: String(data) })(),
        );
        socket.on('close', (code) => tell('websocketClosed', { code, reason: '' })());
        socket.on('error', ({ message }) => tell('websocketFailed', { message })());
      },
      send: (id, text) => sockets.get(id)?.send(text),
      close: (id) => sockets.get(id)?.close(),
    },
    encode: (text) => Buffer.from(text),
    decode: (bytes) => Buffer.from(bytes).toString(),
    btoa,
    atob,
    randomBytes,
    randomUUID,
    hash: (algorithm, data) =>
      createHash(algorithm.replace('-', '').toLowerCase()).update(data).digest(),
  };

  const realm = vm.createContext(Object.create(null));
  const phone = (android.runInContext(realm) as typeof startAndroid)(host);
  app.runInContext(realm);
  const appRoot = { rootTag: 1, initialProps: {}, fabric: true };
  phone.call('AppRegistry', 'runApplication', 'main', appRoot);

  /** All views that somebody could see, the last on top. */
  function views(): (View & { parent?: View })[] {
    const below = (view: View, parent?: View): View[] =>
      view.props.display === 'none'
        ? []
        : [
            Object.assign(view, { parent }),
            ...view.children.flatMap((child) => below(child, view)),
          ];
    return phone.screen().flatMap((view) => below(view));
  }
  const named = (view: View, name: string) =>
    view.props.accessibilityLabel === name || (isText(view) && textOf(view) === name);

  /** Waits until the app has nothing more to load or to draw. */
  const settle = () =>
    vi.waitUntil(() => waiting === 0 && Date.now() - lastWork > QUIET_MS, PATIENCE);

  const device = {
    isOffline: false,
    faults,
    done,
    kept,
    settle,
    /** Whether something with this name or text is anywhere, also below the screen in front. */
    has: (name: string) => views().some((view) => named(view, name)),
    /** The texts of the screen in front. */
    texts(): string[] {
      const all = views();
      const front = all.findLast(({ type }) => type === 'RNSScreen');
      const isIn = (view?: View & { parent?: View }): boolean =>
        !front || (!!view && (view === front || isIn(view.parent)));
      return all.filter((view) => isText(view) && isIn(view)).map(textOf);
    },
    /** Waits for something with this name or text, and presses the last such thing. */
    async press(name: string) {
      const found = await vi.waitUntil(
        () => views().findLast((view) => named(view, name)),
        PATIENCE,
      );
      let target: (View & { parent?: View }) | undefined = found;
      while (target && !target.props.onClick) target = target.parent;
      if (!target) throw new Error(`"${name}" can't be pressed`);
      place = name;
      lastWork = Date.now();
      phone.emit(target, 'topClick');
      await settle();
    },
    async type(name: string, text: string) {
      const field = await vi.waitUntil(
        () => views().findLast((view) => /TextInput/.test(view.type) && named(view, name)),
        PATIENCE,
      );
      phone.emit(field, 'topFocus');
      phone.emit(field, 'topChange', { text, eventCount: 1 });
    },
    /** Opens an address of the app as a link from elsewhere does. */
    async open(address: string) {
      place = address;
      lastWork = Date.now();
      phone.tell('url', { url: `dedevav://${address}` });
      await settle();
    },
    /** The phone's own button. */
    back: () => phone.tell('hardwareBackPress'),
    /** Android ends the app; what it kept stays. */
    close() {
      isOn = false;
      for (const timer of timers.values()) clearTimeout(timer);
      for (const socket of sockets.values()) socket.terminate();
    },
  };
  onTestFinished(device.close);
  await settle();
  return device;
}

const isText = ({ type }: View) => /^RCT(Selectable)?Text$/.test(type);
const textOf = (view: View): string =>
  view.type === 'RCTRawText' ? String(view.props.text) : view.children.map(textOf).join('');

function wordsOf(reason: unknown): string {
  if (typeof reason === 'string') return reason.split('\n').slice(0, 12).join('\n');
  if (Array.isArray(reason)) return reason.map(wordsOf).join(' ');
  const { stack } = (reason ?? {}) as { stack?: string };
  return stack ? stack.split('\n').slice(0, 8).join('\n') : inspect(reason, { depth: 3 });
}
