// Stands for `import()` in a web build, in place of the bundler's own function: that one runs what it already has
// of a part before the rest has come.
import type { PageCode } from './page-code';

declare const require: { importAll: (module: number) => unknown };

module.exports = async (module: number, parts?: Record<number, string>) => {
  const part = parts?.[module];
  if (!part) return require.importAll(module);
  const { pageCode } = globalThis as unknown as { pageCode: PageCode };
  await pageCode.load(part);
  try {
    return require.importAll(module);
  } catch (error) {
    // What some hosts send in place of a file that is gone arrives as well, and brings no module.
    if (/unknown module/.test(String(error))) await pageCode.refuseReplaced(part);
    throw error;
  }
};
