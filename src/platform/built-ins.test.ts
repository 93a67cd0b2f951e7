/*
 * Runs the built-ins of `built-ins.ts` in a separate engine that lacks them, and compares the
 * results with those of the engine running the tests. The source is compiled and run as text
 * inside a `node:vm` context, because an import would only see this engine, where nothing is
 * missing. Most cases are expressions evaluated in both contexts.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createContext, runInContext } from 'node:vm';
import { transformSync } from 'esbuild';
import { expect, it } from 'vitest';

/**
 * Deletes from the prototypes of the context it runs in, which has its own; those of the test
 * runner stay whole.
 */
const MISSING = `
  for (const name of ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'])
    delete Array.prototype[name];
  for (const name of ['at', 'replaceAll']) delete String.prototype[name];
  delete Object.hasOwn;
`;

const file = readFileSync(join(import.meta.dirname, 'built-ins.ts'), 'utf8');
/**
 * As an `iife`, the file keeps its top-level names out of the context's globals.
 */
const { code } = transformSync(file, { loader: 'ts', format: 'iife' });

/** An engine that lacks what old browsers lack. */
const engine = createContext({
  // Without `canParse`.
  URL: function URL(address: string) {
    return new globalThis.URL(address);
  },
  DOMException,
  crypto: { getRandomValues: crypto.getRandomValues.bind(crypto) },
});
// The deletions have to come first, as the file skips each method that it finds.
runInContext(MISSING + code, engine);
const current = createContext({ URL });

// The last case makes sure that the added array methods don't turn up in `for … in`.
it.each([
  '[[1, 2, 3].at(-1), [1].at(-2), [1].at(), "abc".at(-2), "".at(-1)]',
  '[[1, 2, 3, 4].findLast((n) => n % 2), [1, 2, 1].findLastIndex((n) => n === 1), [].findLastIndex(Boolean)]',
  '((list) => [list.toReversed(), list.toSorted(), list.toSorted((a, b) => b - a), list])([10, 9, 1])',
  '[[1, 2, 3].toSpliced(1, 1, 7, 8), [1, 2, 3].toSpliced(-1), [1, 2, 3].toSpliced(0, 2), [1, 2].toSpliced()]',
  '[[1, 2, 3].with(-1, 7), (() => { try { return [1].with(1, 2); } catch ({ name }) { return name; } })()]',
  '["a.b.c".replaceAll(".", "-"), "a$b".replaceAll("$", "[$&]"), "aab".replaceAll(/a/g, "c"), "ab".replaceAll("", "-")]',
  '"aba".replaceAll("a", (found, place) => found + place)',
  '(() => { try { return "a".replaceAll(/a/, ""); } catch ({ name }) { return name; } })()',
  '[Object.hasOwn({ a: 1 }, "a"), Object.hasOwn({}, "toString"), Object.hasOwn(Object.create(null), "a")]',
  '["https://a.example/b", "a b", "", "mailto:a@b.example"].map((address) => URL.canParse(address))',
  '(() => { const names = []; for (const name in [1]) names.push(name); return names; })()',
])('does as current engines do: %s', (expression) => {
  // As JSON, values of two contexts compare by content, though their arrays have different
  // prototypes. An undefined item of a list becomes null: `[1].at(-2)` counts as null on both
  // sides.
  const run = (place: typeof engine) => JSON.stringify(runInContext(expression, place));
  expect(run(engine)).toBe(run(current));
});

it('copies data through and through, also where it refers to itself', () => {
  const copied = runInContext(
    `(() => {
      const data = { list: [1, { a: undefined }], when: new Date(5), map: new Map([['a', new Set([1])]]) };
      data.self = data;
      const copy = structuredClone(data);
      data.list[1].a = 'changed';
      return [copy.list.length, 'a' in copy.list[1], copy.list[1].a, copy.when.getTime(), copy.map.get('a').has(1), copy.self === copy];
    })()`,
    engine,
  );
  // The spread makes an array of this context from one of the other.
  expect([...copied]).toEqual([2, true, undefined, 5, true, true]);
  expect(() => runInContext('structuredClone({ a() {} })', engine)).toThrow('could not be cloned');
});

it('makes ids that differ', () => {
  const ids = runInContext('[crypto.randomUUID(), crypto.randomUUID()]', engine);
  // The "4" is the version, and one of 8, 9, a or b opens the next group, as its two top bits are
  // fixed to 10.
  expect(ids[0]).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  expect(ids[0]).not.toBe(ids[1]);
});
