// Builds the browser's barcode reader into public/zxing/: a worker of its own, which is loaded when
// the first code is looked for. Its larger half is named by its content, so that it is loaded once.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');
const folder = join(root, 'public/zxing');
const source = join(root, 'src/platform/barcode-worker.ts');
const module = readFileSync(
  createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'),
);

const digest = createHash('sha256').update(module).digest('hex').slice(0, 12);
const wasmFile = `reader-${digest}.wasm`;
const mark = join(folder, '.made-from');
const current = createHash('sha256').update(readFileSync(source)).update(digest).digest('hex');

if (!existsSync(mark) || readFileSync(mark, 'utf8') !== current) {
  const { buildSync } = await import('esbuild');
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, wasmFile), module);
  buildSync({
    entryPoints: [source],
    outfile: join(folder, 'reader.js'),
    bundle: true,
    minify: true,
    target: 'es2020',
    define: { WASM_FILE: JSON.stringify(wasmFile) },
    logLevel: 'error',
  });
  writeFileSync(mark, current);
}
