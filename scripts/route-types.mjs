// Writes the type of every address, so that the compiler knows a misspelt one.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');
const routes = join(root, 'src/routes');
const file = join(root, 'src/core/routes.gen.d.ts');
// The router's own tool, which reads its folder from here as it is loaded.
process.env.EXPO_ROUTER_APP_ROOT = routes;
const require = createRequire(import.meta.url);
const requireFromExpo = createRequire(require.resolve('expo/package.json'));
const { requireContext } = require('expo-router/internal/testing');
const { EXPO_ROUTER_CTX_IGNORE } = require('expo-router/_ctx-shared');
const { getTypedRoutesDeclarationFile } = requireFromExpo(
  '@expo/router-server/build/typed-routes/generate.js',
);

// Addresses with a parameter are written as objects. As texts, "/[id]" in a group would let everything pass.
const WITH_PARAMETER = / \| `[^|]*Router\.SingleRoutePart<T>[^|]*\| `#\$\{string\}` \| ''\}`/g;
const types = getTypedRoutesDeclarationFile(requireContext(routes, true, EXPO_ROUTER_CTX_IGNORE));
const text = types.replaceAll(WITH_PARAMETER, '');
if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text);
