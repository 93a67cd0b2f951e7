// Runs inside the page, before the app is there, and fetches the app's code. Only small modules here, and no
// built-in that `src/platform/built-ins.ts` stands in for.
import { settleAddress } from '#/core/incoming-address';
import { partAt } from './part-at';

export interface PageCode {
  /** Loads a part of the app: a module that is asked for by `import()`, with all that it needs. */
  load: (part: string) => Promise<void>;
  /** Fails where a newer release has taken the place of a part's code. */
  refuseReplaced: (part: string) => Promise<void>;
}

/** The build names the files: see `local/code-files.ts`. */
declare const CODE_FILES: {
  folder: string;
  builtIns: string;
  first: string[];
  files: string[];
  parts: Record<string, number[]>;
};

const { folder, builtIns, first, files, parts } = CODE_FILES;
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
      const reason = (await isGone(script.src)) ? REPLACED : 'Failed to fetch';
      reject(new Error(`${reason} ${script.src}`));
    };
    document.head.append(script);
  });
  return loading[name];
}

const REPLACED = 'ERR-APP-REPLACED';

const filesOf = (part: string) => (parts[part] ?? []).map((place) => files[place]!);

const code: PageCode = {
  load: async (part) => {
    // One lost connection is no reason to show a failure.
    await Promise.all(filesOf(part).map((name) => loadFile(name).catch(() => loadFile(name))));
  },
  refuseReplaced: async (part) => {
    const gone = await Promise.all(filesOf(part).map((name) => isGone(folder + name)));
    if (gone.includes(true)) throw new Error(`${REPLACED} ${part}`);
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

/** Gives browsers of past years what they lack; the others don't load it. */
async function completeBrowser(wait = 1000): Promise<void> {
  // The newest of all that the app calls.
  if ('canParse' in URL) return;
  try {
    await loadFile(builtIns);
  } catch {
    await pause(wait);
    await completeBrowser(Math.min(2 * wait, 30_000));
  }
}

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
  if (arrived[0] && arrived[arrived.length - 1]) return;
  // Without the runtime none of the others could run.
  if (!arrived[0]) for (const name of needed) loading[name] = undefined;
  await pause(wait);
  await start(Math.min(2 * wait, 30_000));
}
// Gone where the page has found the browser too old, and says so.
if (document.getElementById('arriving')) void completeBrowser().then(() => start());
