// Copies the stored files that `files.csv` names: `save` from a project into the folder `files`, `restore` back into
// one. Run again after a failure, `save` goes on where it stopped.
import { mkdir, readFile, rename, stat, writeFile } from 'node:fs/promises';
import { dirname, join, resolve, sep } from 'node:path';

const [, , direction, project] = process.argv;
const { SECRET_KEY: key } = process.env;
const work = { save, restore }[direction];
if (!work || !project || !key) {
  console.error('SECRET_KEY=… node deploy/files.mjs save|restore https://PROJECT.supabase.co');
  process.exit(1);
}

const AT_ONCE = 8;
const TRIES = 6;
/** So many, and it is no longer the files that are at fault. */
const MOST_FAILURES = 20;

const pathOf = ({ bucket, name }) => {
  const folder = resolve('files', bucket);
  const path = join(folder, name);
  if (!path.startsWith(folder + sep)) throw new Error('a name that leads out of its folder');
  return path;
};
const sizeOnDisk = (path) =>
  stat(path).then(
    ({ size }) => size,
    () => null,
  );

/** Asks the storage, again and again while it is only busy. */
async function ask(address, options, read = (reply) => reply.text()) {
  for (let left = TRIES - 1; ; left--) {
    try {
      const reply = await fetch(`${project}/storage/v1/${address}`, {
        ...options,
        headers: { ...options.headers, apikey: key },
        signal: AbortSignal.timeout(120_000),
      });
      if (reply.ok) return await read(reply);
      const refusal = Object.assign(new Error(`${reply.status} ${await reply.text()}`), {
        isFinal: reply.status < 500 && ![408, 429].includes(reply.status),
      });
      throw refusal;
    } catch (error) {
      if (error.isFinal || left === 0) throw error;
      await new Promise((done) => setTimeout(done, 500 * 2 ** (TRIES - 1 - left)));
    }
  }
}

const addressOf = ({ bucket, name }) =>
  ['object', bucket, ...name.split('/')].map(encodeURIComponent).join('/');

/** People delete photos while they are copied. */
async function isGone({ bucket, name }) {
  const parts = name.split('/');
  const search = parts.pop();
  const found = await ask(
    `object/list/${encodeURIComponent(bucket)}`,
    {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ prefix: parts.join('/'), search, limit: 100 }),
    },
    (reply) => reply.json(),
  );
  return !found.some((file) => file.name === search);
}

async function save(file) {
  const path = pathOf(file);
  if ((await sizeOnDisk(path)) === file.size) return true;
  let bytes;
  try {
    bytes = await ask(addressOf(file), {}, async (reply) => {
      const body = Buffer.from(await reply.arrayBuffer());
      if (body.length !== file.size) throw new Error(`${body.length} of ${file.size} bytes came`);
      return body;
    });
  } catch (error) {
    if (error.isFinal && (await isGone(file))) return false;
    throw error;
  }
  await mkdir(dirname(path), { recursive: true });
  // Under its own name only when it is whole.
  await writeFile(`${path}.part`, bytes);
  await rename(`${path}.part`, path);
  return true;
}

async function restore(file) {
  const path = pathOf(file);
  const size = await sizeOnDisk(path);
  if (size !== file.size) throw new Error(`the copy has ${size ?? 'no'} of ${file.size} bytes`);
  await ask(addressOf(file), {
    method: 'POST',
    headers: {
      'content-type': file.type,
      'cache-control': file.caching,
      'x-upsert': 'true',
    },
    body: await readFile(path),
  });
  return true;
}

/** A line of comma-separated values. */
const valuesOf = (line) =>
  [...line.matchAll(/(?:^|,)(?:"((?:[^"]|"")*)"|([^,]*))/g)].map(
    ([, quoted, plain]) => quoted?.replaceAll('""', '"') ?? plain,
  );

// To any other key all private files are deleted ones, and the copy would be whole without them.
if ((await ask('bucket', {}, (reply) => reply.json())).length === 0) {
  console.error('SECRET_KEY is not the secret key of this project.');
  process.exit(1);
}

const lines = (await readFile('files.csv', 'utf8')).split('\n').filter(Boolean);
const kept = [];
const failures = [];
let next = 0;
async function copy() {
  while (next < lines.length && failures.length < MOST_FAILURES) {
    const place = next++;
    const [bucket, name, , size, type, caching] = valuesOf(lines[place]);
    try {
      kept[place] = await work({ bucket, name, size: Number(size), type, caching });
    } catch (error) {
      failures.push(`${bucket}/${name}: ${error.message}`);
    }
  }
}
await Promise.all(Array.from({ length: AT_ONCE }, copy));

if (failures.length > 0) {
  console.error(`${failures.join('\n')}\nNot all files were copied. Run the same command again.`);
  process.exit(1);
}
const there = lines.filter((_, place) => kept[place]);
if (there.length < lines.length) {
  await writeFile('files.csv', there.map((line) => `${line}\n`).join(''));
  console.log(`${lines.length - there.length} were deleted meanwhile.`);
}
console.log(`${there.length} files copied.`);
