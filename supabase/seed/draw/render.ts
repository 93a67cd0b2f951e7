// Draws the demo's pictures anew: npx tsx supabase/seed/draw/render.ts [part of their names]
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium, type Page } from 'playwright-core';
import sharp from 'sharp';
import { LOOKS } from './looks.ts';
import { IDENTITY_CARD } from './papers.ts';
import { portrait } from './people.ts';
import { SCAN_EXAMPLES } from './scan-examples.ts';
import { SCENES, SIGNS } from './scenes.ts';
import { STILL_LIFES } from './still-lifes.ts';
import type { Picture } from './svg.ts';

const folder = join(dirname(fileURLToPath(import.meta.url)), '..', 'media');
/**
 * Without an argument this is empty, and since every string includes the empty string, all
 * pictures are drawn.
 */
const wanted = process.argv[2] ?? '';

const portraits = Object.entries(LOOKS).map(
  ([name, look]): Picture => ({ name, width: 512, height: 512, content: portrait(look) }),
);

async function show(page: Page, { width, height, content }: Picture): Promise<void> {
  // The viewport takes the picture's own size because a screenshot covers just the viewport.
  await page.setViewportSize({ width, height });
  await page.setContent(
    `<body style="margin:0"><svg style="display:block" width="${width}" height="${height}">${content}</svg>`,
  );
}

async function render(): Promise<void> {
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  });
  const page = await browser.newPage();
  for (const picture of [...portraits, ...SIGNS, ...STILL_LIFES, ...SCENES, ...IDENTITY_CARD]) {
    if (!picture.name.includes(wanted)) continue;
    await show(page, picture);
    // Quality drops until the file is under 45,000 bytes. Each try overwrites the last, so 60,000
    // at 76 and 44,000 at 62 leaves the second; if none fits, the one at 48 stays.
    for (const quality of [76, 62, 48]) {
      const path = join(folder, `${picture.name}.jpg`);
      const { length } = await page.screenshot({ path, quality });
      if (length < 45_000) break;
    }
  }
  for (const picture of SCAN_EXAMPLES) {
    const path = join(folder, 'scanner-examples', `${picture.name}.webp`);
    // Compared with the whole path, not only the name, so 'scanner-examples' selects this entire
    // group.
    if (!path.includes(wanted)) continue;
    await show(page, picture);
    // Names such as skin/front hold a slash, so their subfolder must exist before the file is
    // written.
    mkdirSync(dirname(path), { recursive: true });
    // The screenshot arrives as PNG in memory, and sharp turns it into WebP.
    writeFileSync(
      path,
      await sharp(await page.screenshot())
        .webp({ quality: 70 })
        .toBuffer(),
    );
  }
  await browser.close();
}

void render();
