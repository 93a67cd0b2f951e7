import { createHash } from 'node:crypto';
import { relative } from 'node:path';

/** A module of the web app, as the bundler hands it over. */
export interface Module {
  /** From the project's folder on. */
  path: string;
  /** A call of `__d`, without the module's number and those of what it needs. */
  code: string;
  /** What the code names by their place in this list: null for an optional package that is missing. */
  needs: ({ path: string; later: boolean } | null)[];
}

/** The names of the files, as the page has them: see `src/shell/page-code.ts`. */
export interface CodeFiles {
  /** What every screen needs, in the order in which it has to run. */
  first: string[];
  /** The others. */
  files: string[];
  /** For each part of the app that is loaded when it is needed, the places of its files in `files`. */
  parts: Record<string, number[]>;
  /** The number of the module by which each part begins. */
  modules: Record<string, number>;
  /** Which of the files hold packages. */
  packages: string[];
  /** How many characters each package and folder has in the first files. */
  firstCode: Record<string, number>;
}

export const CODE_FOLDER = '_expo/static/js/web';
/** Where the build keeps those names for itself. */
export const CODE_FILES = '.code-files.json';

/** Packages stand apart: they hardly ever change. */
const FIRST_FILES = ['packages', 'app'];

/** The screens that most people see first: nobody waits there for what only other screens need. */
const FIRST_SCREENS = {
  start: /^src\/routes\/index\.tsx$/,
  visit: /^src\/routes\/\(public\)\/(page|boutique|produit)\//,
  signin: /^src\/routes\/\(auth\)\/signin\.tsx$/,
  feed: /^src\/routes\/\(app\)\/\(feed\)\/index\.tsx$/,
};

/** What is needed of this module's file at once, itself included. */
function closureOf(start: string, modules: Map<string, Module>): Set<string> {
  const found = new Set<string>();
  const waiting = [start];
  for (let path = waiting.pop(); path !== undefined; path = waiting.pop()) {
    if (found.has(path)) continue;
    found.add(path);
    const module = modules.get(path);
    if (!module) throw new Error(`The bundler left out ${path}.`);
    for (const need of module.needs) if (need && !need.later) waiting.push(need.path);
  }
  return found;
}

const packageOf = (path: string) => path.match(/(?<=node_modules\/)(@[^/]+\/)?[^/]+/)?.[0];

/** A feature, or another folder of the app: "features/posts", "ui". */
const folderOf = (path: string) =>
  path
    .split('/')
    .slice(1, /^src\/(features|admin)\//.test(path) ? 3 : 2)
    .join('/');

/** By which name the app asks for a part: its path in `src`, without the ending. */
export const partOf = (path: string) => path.replace(/^src\//, '').replace(/\.\w+$/, '');

/**
 * Says for each module in which file it comes. A release makes people load the files again whose content
 * has changed: packages therefore stand apart from the app's own code, and what several screens
 * share is divided by its folder. A screen then loads its own file and those of the folders it uses.
 */
export function divide(entry: string, modules: Map<string, Module>): Map<string, string> {
  const first = closureOf(entry, modules);
  const parts = new Set(
    [...modules.values()].flatMap(({ needs }) =>
      needs.flatMap((need) => (need?.later && !first.has(need.path) ? [need.path] : [])),
    ),
  );
  const users = new Map<string, string[]>();
  for (const part of parts) {
    for (const path of closureOf(part, modules)) {
      if (!first.has(path)) users.set(path, [...(users.get(path) ?? []), part]);
    }
  }
  const fileOf = (path: string, parts: string[]) => {
    const [screen, another] = Object.entries(FIRST_SCREENS)
      .filter(([, pattern]) => parts.some((part) => pattern.test(part)))
      .map(([name]) => name);
    const name = packageOf(path);
    if (name) return `packages/${another ? name : (screen ?? name)}`;
    if (path.startsWith('src/admin/')) return folderOf(path);
    if (path.startsWith('src/routes/')) return 'routes';
    if (parts.length === 1) return partOf(parts[0]!);
    if (screen) return another ? 'app' : screen;
    return folderOf(path);
  };
  return new Map([
    ...[...first].map((path) => [path, packageOf(path) ? 'packages' : 'app'] as const),
    ...[...users].map(([path, parts]) => [path, fileOf(path, parts)] as const),
  ]);
}

const NUMBERS = 2 ** 18;

/**
 * Numbers the modules by their names. The bundler counts them through: a new module would then change
 * every file.
 */
export function numberModules(paths: Iterable<string>): Map<string, number> {
  const taken = new Set<number>();
  return new Map(
    [...paths].sort().map((path) => {
      let number = createHash('sha256').update(path).digest().readUInt32BE() % NUMBERS;
      while (taken.has(number)) number = (number + 1) % NUMBERS;
      taken.add(number);
      return [path, number];
    }),
  );
}

/** The module's code, with its number and those of what it needs. */
function write(module: Module, numbers: Map<string, number>, isFirst: (path: string) => boolean) {
  const needs = module.needs.map((need) => need && numbers.get(need.path)!);
  const parts = module.needs.flatMap((need) =>
    need?.later && !isFirst(need.path) ? [[numbers.get(need.path), partOf(need.path)]] : [],
  );
  // The form in which the bundler's runtime takes them.
  const list = parts.length > 0 ? { ...needs, paths: Object.fromEntries(parts) } : needs;
  const end = module.code.lastIndexOf(')');
  // In parentheses of its own a function is compiled as it arrives, and not only once it is called.
  const code = isFirst(module.path)
    ? `__d((${module.code.slice('__d('.length, end)})`
    : module.code.slice(0, end);
  return `${code},${numbers.get(module.path)},${JSON.stringify(list)});`;
}

/**
 * Makes the files of the app, by their names.
 * @param runtime The bundler's own code, which has to run first.
 * @param run The modules that start the app, the entry last.
 */
export function makeFiles(all: Module[], runtime: string, run: string[]) {
  const modules = new Map(all.map((module) => [module.path, module]));
  const fileOf = divide(run.at(-1)!, modules);
  const numbers = numberModules(modules.keys());
  const isFirst = (path: string) => FIRST_FILES.includes(fileOf.get(path)!);
  const texts = new Map<string, string[]>([['packages', [runtime]]]);
  for (const path of [...fileOf.keys()].sort()) {
    const file = fileOf.get(path)!;
    const text = write(modules.get(path)!, numbers, isFirst);
    texts.set(file, [...(texts.get(file) ?? []), text]);
  }
  const firstCode: CodeFiles['firstCode'] = {};
  for (const { path, code } of all.filter(({ path }) => isFirst(path))) {
    const owner = packageOf(path) ?? folderOf(path);
    firstCode[owner] = (firstCode[owner] ?? 0) + code.length;
  }
  texts.get('app')!.push(...run.map((path) => `__r(${numbers.get(path)});`));

  const names = new Map<string, string>();
  const contents = new Map<string, string>();
  for (const [file, lines] of texts) {
    const content = lines.join('\n');
    const hash = createHash('sha256').update(content).digest('hex').slice(0, 8);
    const name = `${file.match(/[\w-]+(?=\W*$)/)![0]}-${hash}.js`;
    names.set(file, name);
    contents.set(name, content);
  }

  const later = [...texts.keys()].filter((file) => !FIRST_FILES.includes(file));
  const parts: CodeFiles['parts'] = {};
  const begins: CodeFiles['modules'] = {};
  for (const need of all.flatMap(({ needs }) => needs)) {
    if (!need?.later || isFirst(need.path)) continue;
    const files = [...closureOf(need.path, modules)].map((path) =>
      later.indexOf(fileOf.get(path)!),
    );
    begins[partOf(need.path)] = numbers.get(need.path)!;
    parts[partOf(need.path)] = [...new Set(files)]
      .filter((place) => place >= 0)
      .sort((a, b) => a - b);
  }
  const codeFiles: CodeFiles = {
    first: FIRST_FILES.map((file) => names.get(file)!),
    files: later.map((file) => names.get(file)!),
    parts,
    modules: begins,
    packages: [...names].filter(([file]) => /^packages\b/.test(file)).map(([, name]) => name),
    firstCode,
  };
  return { codeFiles, contents };
}

interface Artifact {
  type: string;
  filename: string;
  source: string;
  metadata: object;
}

interface Graph {
  dependencies: Map<
    string,
    {
      path: string;
      output: readonly { type: string; data: { code: string } }[];
      dependencies: Map<string, { absolutePath?: string; data: { data: { asyncType: unknown } } }>;
    }
  >;
}

/** Puts the files in the place of those that the bundler made of the same modules. */
export function makeArtifacts(
  made: Artifact[],
  graph: Graph,
  entry: string,
  options: { projectRoot: string; runBeforeMainModule: readonly string[] },
): Artifact[] {
  const pathOf = (path: string) => relative(options.projectRoot, path);
  const modules = [...graph.dependencies.values()].map(({ path, output, dependencies }) => ({
    path: pathOf(path),
    code: output.find(({ type }) => type.startsWith('js/'))!.data.code,
    needs: [...dependencies.values()].map(({ absolutePath, data }) =>
      absolutePath ? { path: pathOf(absolutePath), later: !!data.data.asyncType } : null,
    ),
  }));
  const runtime = made.find(({ filename }) => filename.includes('__expo-metro-runtime'));
  if (!runtime) throw new Error('The bundler names its runtime in another way than it did.');
  const before = options.runBeforeMainModule.filter((path) => graph.dependencies.has(path));
  const run = [...before, entry].map(pathOf);
  const { codeFiles, contents } = makeFiles(modules, runtime.source, run);
  const file = (filename: string, source: string): Artifact => ({
    type: 'js',
    filename,
    source,
    // The page asks for the files by itself.
    metadata: { isAsync: true, requires: [] },
  });
  return [
    ...made.filter(({ type }) => type !== 'js'),
    ...[...contents].map(([name, source]) => file(`${CODE_FOLDER}/${name}`, source)),
    file(CODE_FILES, JSON.stringify(codeFiles)),
  ];
}
