/*
 * Checks how pictures are scaled, cropped and re-encoded, with the platform's editor replaced by a
 * fake. The fake records each edit, quality and release in `device`, and `bytesAt` lets a test
 * decide how large an encoding becomes. The records are reset before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { ImageEdit } from '#/platform/image-types';
import { AVATAR_IMAGE_PRESET, resizeToNearestPreset, resizeToPreset } from './image-compression';

// Stands in for the device: a picture whose size follows from the quality alone.
const device = vi.hoisted(() => ({
  edits: [] as ImageEdit[],
  qualities: [] as number[],
  released: 0,
  // Sizes should be multiples of 3, which make whole base64 groups without padding: 3 bytes are 4
  // characters.
  bytesAt: (_quality: number): number | undefined => 3,
}));
// Vitest moves this call above the imports, so `device` has to come from `vi.hoisted` to exist by
// then.
vi.mock('#/platform/image-editor', () => ({
  editImage: async (_uri: string, edit: ImageEdit) => {
    device.edits.push(edit);
    return {
      encode: async (quality: number) => {
        device.qualities.push(quality);
        const bytes = device.bytesAt(quality);
        return {
          uri: `q${quality}`,
          width: 1,
          height: 1,
          base64: bytes && 'A'.repeat((bytes * 4) / 3),
        };
      },
      release: () => device.released++,
    };
  },
}));

beforeEach(() => {
  device.edits = [];
  device.qualities = [];
  device.released = 0;
  device.bytesAt = () => 3;
});

// Each step takes off 0.15 and stops at 0.2: SCANNER goes from 0.3 to 0.2, not to 0.15.
it.each([
  ['PROFILE', [0.8, 0.65, 0.5, 0.35, 0.2]],
  ['PAGE', [0.5, 0.35, 0.2]],
  ['SCANNER', [0.75, 0.6, 0.45, 0.3, 0.2]],
] as const)('lowers the quality of a %s picture that stays too big', async (policy, qualities) => {
  device.bytesAt = () => 900_000;
  const image = await resizeToNearestPreset('x', 10, 10, policy);
  expect(device.qualities).toEqual(qualities);
  expect(image).toMatchObject({ bytes: 900_000, uri: 'q0.2' });
  expect(device.released).toBe(1);
});

it('stops at the first encoding that fits', async () => {
  // One byte above the limit at 0.8 and 0.65, then just below it at 0.5, where the loop ends.
  device.bytesAt = (quality) => (quality > 0.6 ? 350_001 : 350_000 - 2);
  expect(await resizeToNearestPreset('x', 10, 10)).toMatchObject({ uri: 'q0.5' });
});

it('fails without any data, and keeps the last good encoding when a later one has none', async () => {
  device.bytesAt = () => undefined;
  await expect(resizeToNearestPreset('x', 10, 10)).rejects.toThrow(
    'ERR-CONTENT-007: le traitement de l’image n’a produit aucune donnée',
  );
  // The picture is released even when encoding fails.
  expect(device.released).toBe(1);
  // The try at 0.65 yields nothing, so the oversized result from 0.8 is returned.
  device.bytesAt = (quality) => (quality === 0.8 ? 900_000 : undefined);
  expect(await resizeToNearestPreset('x', 10, 10)).toMatchObject({ uri: 'q0.8' });
});

// 2000 × 1600 / 3000 is 1066.67, rounded to 1067. A picture already at the limit gets no resize.
it.each([
  [3000, 2000, 1600, { width: 1600, height: 1067 }],
  [2000, 3000, 1600, { width: 1067, height: 1600 }],
  [1600, 900, 1600, undefined],
])('fits %i by %i into %i', async (width, height, limit, resize) => {
  await resizeToNearestPreset('x', width, height, 'PAGE', limit);
  expect(device.edits).toEqual([{ resize }]);
});

// A 3000 by 2000 picture loses 500 on either side. A square needs no crop but is still brought to
// 512, even from 300.
it.each([
  [3000, 2000, { originX: 500, originY: 0, width: 2000, height: 2000 }],
  [1000, 3000, { originX: 0, originY: 1000, width: 1000, height: 1000 }],
  [300, 300, undefined],
])('cuts %i by %i to a square', async (width, height, crop) => {
  await resizeToPreset('x', width, height, AVATAR_IMAGE_PRESET);
  expect(device.edits).toEqual([{ crop, resize: { width: 512, height: 512 } }]);
});
