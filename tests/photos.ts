import { readFileSync } from 'node:fs';
import type { Person } from './person.ts';

/** A photo of the demo, as Base64. */
export const demoPhoto = (name: string) =>
  readFileSync(`${import.meta.dirname}/../supabase/seed/media/${name}.jpg`).toString('base64');

/** Uploads a photo of the demo to be analysed, and returns its path. */
export async function uploadScanPhoto(
  person: Person,
  photo: string,
  scannerKind: 'product_authenticity' | 'skin_analysis',
): Promise<string> {
  const { data, error } = await person.client.functions.invoke('media-upload', {
    body: {
      kind: 'SCANNER_IMAGE',
      scannerKind,
      mimeType: 'image/jpeg',
      base64: demoPhoto(photo),
    },
  });
  if (error) throw error;
  return data.path;
}
