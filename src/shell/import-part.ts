// Stands for `import()` in a web build, in place of the bundler's own function: that one runs what it already has
// of a part before the rest has come.
import type { PageCode } from './page-code';

declare const require: { importAll: (module: number) => unknown };

module.exports = async (module: number, parts?: Record<number, string>) => {
  const part = parts?.[module];
  if (part) await (globalThis as unknown as { pageCode: PageCode }).pageCode.load(part);
  return require.importAll(module);
};
