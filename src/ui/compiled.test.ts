import { readdirSync } from 'node:fs';
import { join } from 'node:path';
// @ts-expect-error: it has no types.
import { transformFileSync } from '@babel/core';
import { expect, test } from 'vitest';

const src = join(import.meta.dirname, '..');
const FOLDERS = ['ui', 'features/feed', 'features/posts/components'];

interface CompilerEvent {
  kind: string;
  fnLoc: { start: { line: number } } | null;
  detail?: { reason?: string };
}

// The compiler leaves out what it does not understand, and says nothing. Whatever then uses the component or hook is
// drawn again and again: in a list that is every row, at each change.
test('the compiler understands what lists are made of', () => {
  const leftOut: string[] = [];
  for (const folder of FOLDERS) {
    for (const file of readdirSync(join(src, folder), { recursive: true, encoding: 'utf8' })) {
      if (!/\.tsx?$/.test(file) || /\.(test|gen|d)\./.test(file)) continue;
      const logEvent = (_: unknown, { kind, fnLoc, detail }: CompilerEvent) => {
        if (kind === 'CompileError') {
          leftOut.push(`${folder}/${file}:${fnLoc?.start.line} ${detail?.reason}`);
        }
      };
      transformFileSync(join(src, folder, file), {
        configFile: false,
        babelrc: false,
        parserOpts: { plugins: ['typescript', 'jsx'] },
        plugins: [['babel-plugin-react-compiler', { logger: { logEvent } }]],
      });
    }
  }
  expect(leftOut).toEqual([]);
}, 60_000);
