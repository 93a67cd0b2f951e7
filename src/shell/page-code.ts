// Runs inside the page, before the app is there, and fetches the app's code. Only small modules here.
import { settleAddress } from '#/core/incoming-address';
import { partAt } from './part-at';

export interface PageCode {
  /** Loads a part of the app: a module that is asked for by `import()`, with all that it needs. */
  load: (part: string) => Promise<void>;
}

/** The build names the files: see `local/code-files.ts`. */
declare const CODE_FILES: {
  folder: string;
  first: string[];
  files: string[];
  parts: Record<string, number[]>;
};

const { folder, first, files, parts } = CODE_FILES;
const loading: Record<string, Promise<void> | undefined> = {};

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Whether a newer release has taken this code's place. Some hosts then answer with the page. */
async function isGone(address: string): Promise<boolean> {
  const asked = fetch(address, { method: 'HEAD', cache: 'no-store' }).then(
    ({ status, headers }) =>
      status === 404 || (status === 200 && /html/.test(headers.get('content-type') ?? '')),
    () => false,
  );
  return Promise.race([asked, pause(5000).then(() => false)]);
}

function loadFile(name: string, isFirst = false): Promise<void> {
  loading[name] ??= new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = folder + name;
    // These run in the order in which they stand here, whichever comes first.
    script.async = !isFirst;
    script.onload = () => resolve();
    script.onerror = async () => {
      script.remove();
      // Who asks for it next tries again.
      loading[name] = undefined;
      const reason = (await isGone(script.src)) ? 'ERR-APP-REPLACED' : 'Failed to fetch';
      reject(new Error(`${reason} ${script.src}`));
    };
    document.head.append(script);
  });
  return loading[name];
}

const filesOf = (part: string) => (parts[part] ?? []).map((place) => files[place]!);

const code: PageCode = {
  load: async (part) => {
    // One lost connection is no reason to show a failure.
    await Promise.all(filesOf(part).map((name) => loadFile(name).catch(() => loadFile(name))));
  },
};
Object.assign(globalThis, { pageCode: code });

let isSignedIn = false;
try {
  isSignedIn = Object.keys(localStorage).some((key) => /-auth-token$/.test(key));
} catch {
  // A browser that keeps nothing.
}
const address = settleAddress(location.pathname + location.search, isSignedIn);
const screen = partAt(address, Object.keys(parts));
const [runtime, app] = first;
// The first screen comes beside the app, which starts when both are there.
const needed = [runtime!, ...(screen ? filesOf(screen) : []), app!];

/** Tries until the app runs: nobody else would ask for its first files again. */
async function start(wait = 1000): Promise<void> {
  const arrived = await Promise.all(
    needed.map((name) =>
      loadFile(name, true).then(
        () => true,
        () => false,
      ),
    ),
  );
  if (arrived[0] && arrived.at(-1)) return;
  // Without the runtime none of the others could run.
  if (!arrived[0]) for (const name of needed) loading[name] = undefined;
  await pause(wait);
  await start(Math.min(2 * wait, 30_000));
}
void start();
