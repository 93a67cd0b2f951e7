import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import type { AiQuestion } from '../../../supabase/functions/_shared/ai/model.ts';
import { DEMO_SCANS, type DemoScan } from './products.ts';

const media = join(import.meta.dirname, '../../../supabase/seed/media');
const GRID = 8;

/** The colours of a picture in eight by eight fields: they survive scaling and compressing. */
const coloursOf = async (picture: Uint8Array): Promise<number[]> => [
  ...(await sharp(picture).resize(GRID, GRID, { fit: 'fill' }).removeAlpha().raw().toBuffer()),
];

const known = new Map<string, Promise<number[]>>();

function coloursOfDemo(photo: string): Promise<number[]> {
  const colours = known.get(photo) ?? coloursOf(readFileSync(join(media, `${photo}.jpg`)));
  known.set(photo, colours);
  return colours;
}

/** Which of these photos of the demo is shown first. */
export async function recognisePhoto(
  { content }: AiQuestion,
  photos: string[],
): Promise<string | undefined> {
  for (const part of content) {
    if (typeof part === 'string' || part.type !== 'image/jpeg') continue;
    const seen = await coloursOf(part.bytes).catch(() => null);
    if (!seen) continue;
    for (const photo of photos) {
      const colours = await coloursOfDemo(photo);
      const difference = colours.reduce((sum, value, i) => sum + Math.abs(value - seen[i]!), 0);
      if (difference / colours.length < 12) return photo;
    }
  }
}

/** The demo's product on the first photo that shows one. */
export async function recognise(question: AiQuestion): Promise<DemoScan | undefined> {
  const photo = await recognisePhoto(
    question,
    DEMO_SCANS.map((scan) => scan.photo),
  );
  return DEMO_SCANS.find((scan) => scan.photo === photo);
}
