import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { decode } from 'jpeg-js';
import type { AiQuestion } from '../../../supabase/functions/_shared/ai/model.ts';
import { DEMO_SCANS, type DemoScan } from './products.ts';

const media = join(import.meta.dirname, '../../../supabase/seed/media');
const GRID = 8;

/** The colours of a picture in eight by eight fields: they survive scaling and compressing. */
function coloursOf(jpeg: Uint8Array): number[] {
  const { width, height, data } = decode(jpeg, { useTArray: true, maxMemoryUsageInMB: 256 });
  const colours: number[] = [];
  for (let field = 0; field < GRID * GRID; field++) {
    const x = Math.floor((((field % GRID) + 0.5) * width) / GRID);
    const y = Math.floor(((Math.floor(field / GRID) + 0.5) * height) / GRID);
    const at = 4 * (y * width + x);
    colours.push(data[at]!, data[at + 1]!, data[at + 2]!);
  }
  return colours;
}

const known = new Map<string, number[]>();

function coloursOfDemo(photo: string): number[] {
  const colours = known.get(photo) ?? coloursOf(readFileSync(join(media, `${photo}.jpg`)));
  known.set(photo, colours);
  return colours;
}

/** Which of these photos of the demo is shown first. */
export function recognisePhoto({ content }: AiQuestion, photos: string[]): string | undefined {
  for (const part of content) {
    if (typeof part === 'string' || part.type !== 'image/jpeg') continue;
    let seen: number[];
    try {
      seen = coloursOf(part.bytes);
    } catch {
      continue;
    }
    const match = photos.find((photo) => {
      const colours = coloursOfDemo(photo);
      const difference = colours.reduce((sum, value, i) => sum + Math.abs(value - seen[i]!), 0);
      return difference / colours.length < 12;
    });
    if (match) return match;
  }
}

/** The demo's product on the first photo that shows one. */
export function recognise(question: AiQuestion): DemoScan | undefined {
  const photo = recognisePhoto(
    question,
    DEMO_SCANS.map((scan) => scan.photo),
  );
  return DEMO_SCANS.find((scan) => scan.photo === photo);
}
