// Draws the demo's pictures anew: npx tsx supabase/seed/draw/render.ts
import { mkdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { LOOKS } from './looks.ts';
import { portrait } from './people.ts';
import { SCENES, SIGNS } from './scenes.ts';
import { STILL_LIFES } from './still-lifes.ts';
import type { Picture } from './svg.ts';

const folder = join(dirname(fileURLToPath(import.meta.url)), '..', 'media');

const portraits = Object.entries(LOOKS).map(
  ([name, look]): Picture => ({ name, width: 512, height: 512, content: portrait(look) }),
);

async function render(): Promise<void> {
  mkdirSync(folder, { recursive: true });
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  });
  const page = await browser.newPage();
  for (const { name, width, height, content } of [
    ...portraits,
    ...SIGNS,
    ...STILL_LIFES,
    ...SCENES,
  ]) {
    await page.setViewportSize({ width, height });
    await page.setContent(
      `<body style="margin:0"><svg style="display:block" width="${width}" height="${height}">${content}</svg>`,
    );
    for (const quality of [76, 62, 48]) {
      const { length } = await page.screenshot({ path: join(folder, `${name}.jpg`), quality });
      if (length < 45_000) break;
    }
  }
  await browser.close();
}

render();
