/** What a phone has around its JavaScript engine: `device.ts` gives it. */
export interface Host {
  /** The deployment's settings, which `src/config.ts` reads. */
  settings: Record<string, string>;
  /** What stays on the phone when the app ends. */
  kept: Map<string, string>;
  /** The link that started the app. */
  link: string | null;
  /** The data of the push message whose press started the app. */
  push: Record<string, string> | null;
  /** Notes what no working app does: an exception, an error in the console, a loose text. */
  fault: (kind: string, reason: unknown) => void;
  /** Notes what the app asked the phone to do, such as opening a browser. */
  did: (what: string) => void;
  /** How the phone answers a native method, where a test says so. */
  answers: Record<string, (...args: unknown[]) => unknown>;
  setTimeout: (run: (...args: unknown[]) => void, ms?: number, ...args: unknown[]) => number;
  setInterval: (run: () => void, ms?: number) => number;
  clearTimeout: (timer: number) => void;
  now: () => number;
  fetch: (
    url: string,
    request: { method: string; headers: [string, string][]; redirect?: RequestRedirect },
    body: Uint8Array | null,
  ) => { reply: Promise<Reply | string>; cancel: () => void };
  socket: {
    connect: (id: number, url: string) => void;
    send: (id: number, text: string) => void;
    close: (id: number) => void;
  };
  encode: (text: string) => Iterable<number>;
  decode: (bytes: Uint8Array) => string;
  btoa: (text: string) => string;
  atob: (text: string) => string;
  randomBytes: (count: number) => Iterable<number>;
  randomUUID: () => string;
  hash: (algorithm: string, data: string | Uint8Array) => Iterable<number>;
}

export interface Reply {
  status: number;
  statusText: string;
  url: string;
  redirected: boolean;
  headers: [string, string][];
  body: Iterable<number>;
}

type Method = (...args: never[]) => unknown;
export type NativeModule = Record<string, unknown>;

/**
 * A native module as the app sees it. What a test doesn't need played answers like a method that has nothing to
 * say: each screen asks for a lot that no test looks at.
 */
export function nativeModule(
  host: Host,
  name: string,
  played: NativeModule,
  isMethod = /./,
): NativeModule {
  return new Proxy(played, {
    get(target, key) {
      if (typeof key !== 'string') return Reflect.get(target, key);
      const answer = host.answers[`${name}.${key}`];
      if (answer) return async (...args: unknown[]) => answer(...args);
      if (key in target || key === 'then' || !isMethod.test(key)) return target[key];
      if (key === 'getConstants') return () => ({});
      const silent: Method = async () => null;
      target[key] = silent;
      return silent;
    },
    has: () => true,
  });
}
