/*
 * Sends a small made-up module graph through `makeFiles` and checks which files each screen loads
 * and which file names an edit changes. `build` turns the graph into modules, `filesOf` resolves a
 * part's places into names without their hash, and the second test compares the names of two
 * builds.
 */
import { expect, test } from 'vitest';
import { type Module, makeFiles } from './code-files.ts';

const now = (...paths: string[]) => paths.map((path) => ({ path, later: false }));
const later = (...paths: string[]) => paths.map((path) => ({ path, later: true }));
const SIGN_IN = 'src/routes/(auth)/signin.tsx';
const CART = 'src/routes/(app)/cart.tsx';
const SHOP = 'src/routes/(app)/shop/[id].tsx';

/**
 * Button is shared by sign-in and cart, price by cart and shop, while zod serves the shop alone.
 * The null has to pass through without becoming a part.
 */
const GRAPH: Record<string, Module['needs']> = {
  'src/entry.tsx': [...now('node_modules/react/index.js'), null, ...later(SIGN_IN, CART, SHOP)],
  'node_modules/react/index.js': [],
  [SIGN_IN]: now('src/ui/Button.tsx'),
  [CART]: now('src/features/cart/Cart.tsx', 'src/ui/Button.tsx', 'src/features/money/price.ts'),
  [SHOP]: now('src/features/money/price.ts', 'node_modules/zod/index.js'),
  'src/ui/Button.tsx': [],
  'src/features/cart/Cart.tsx': [],
  'src/features/money/price.ts': [],
  'node_modules/zod/index.js': [],
};

function build(changes: Record<string, string> = {}, graph = GRAPH) {
  const modules = Object.entries(graph).map(([path, needs]) => ({
    path,
    needs,
    code: `__d(function(){${changes[path] ?? ''}});`,
  }));
  return makeFiles(modules, 'runtime', ['src/entry.tsx']);
}

const filesOf = ({ codeFiles }: ReturnType<typeof build>, part: string) =>
  codeFiles.parts[part]!.map((place) => codeFiles.files[place]!.replace(/-\w+\.js$/, '')).sort();

test('a screen loads its own file and those that it shares', () => {
  const built = build();
  expect(filesOf(built, 'routes/(auth)/signin')).toEqual(['routes', 'signin']);
  // Button also serves the sign-in screen, one of `FIRST_SCREENS`, so it lies in the `signin` file
  // and the cart has to load that too.
  expect(filesOf(built, 'routes/(app)/cart')).toEqual(['cart', 'money', 'routes', 'signin']);
  expect(filesOf(built, 'routes/(app)/shop/[id]')).toEqual(['money', 'routes', 'zod']);
});

test.each([
  ['a line of what two screens share', { 'src/features/money/price.ts': 'x' }, {}, ['money']],
  ['a line of what every screen needs', { 'src/entry.tsx': 'x' }, {}, ['app']],
  [
    'a new file of a screen',
    {},
    {
      'src/features/cart/Cart.tsx': now('src/features/cart/new.ts'),
      'src/features/cart/new.ts': [],
    },
    ['cart'],
  ],
])('%s changes no other file', (_, code, more, changed) => {
  const before = build().contents;
  const after = build(code, { ...GRAPH, ...more }).contents;
  // Each name ends in a hash of the content, so a name that the first build lacks means changed
  // content. A file that vanished would not show here.
  const names = [...after.keys()].filter((name) => !before.has(name));
  expect(names.map((name) => name.replace(/-\w+\.js$/, ''))).toEqual(changed);
});
