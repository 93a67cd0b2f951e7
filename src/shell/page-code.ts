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

function loadFile(name: string, isFirst = false): Promise<void> {
  loading[name] ??= new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = folder + name;
    // These run in the order in which they stand here, whichever comes first.
    script.async = !isFirst;
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      // Who asks for it next tries again.
      loading[name] = undefined;
      reject(new Error(`Failed to fetch ${script.src}`));
    };
    document.head.append(script);
  });
  return loading[name];
}

const filesOf = (part: string) => (parts[part] ?? []).map((place) => files[place]!);

const code: PageCode = {
  load: async (part) => {
    await Promise.all(filesOf(part).map((name) => loadFile(name)));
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
const screen = partAt(address, isSignedIn, Object.keys(parts));
const [runtime, app] = first;
// The first screen comes beside the app, which starts when both are there.
for (const name of [runtime!, ...(screen ? filesOf(screen) : []), app!]) {
  loadFile(name, true).catch(() => undefined);
}
