import { type Href, router } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { onPersonLeaves, PERSONAL_KEY } from '#/core/sign-out';
import { takeLostPhotos, takePhoto } from '#/platform/image-picker';
import type { PickedAsset, PickOptions } from '#/platform/image-types';
import { storage } from '#/platform/storage';

// Android may end the app while its person takes a photo. As the app starts again, it returns to the screen that
// had asked for the photo, and that screen asks once more: this time the photo is there.

const PLACE_KEY = `${PERSONAL_KEY}cameraPlace`;

let lost: PickedAsset[] | undefined;
onPersonLeaves(() => {
  lost = undefined;
});

/** Has the person at the address `place` take a photo, or answers with the one that they took before. */
export async function takePhotoAt(place: string, options: PickOptions) {
  if (lost) {
    const photos = lost;
    lost = undefined;
    return photos;
  }
  await storage.setItem(PLACE_KEY, place).catch(() => undefined);
  try {
    return await takePhoto(options);
  } finally {
    await storage.removeItem(PLACE_KEY).catch(() => undefined);
  }
}

/** At the start of the app: returns to where a photo is awaited, if there is one. */
export async function returnToLostPhoto(): Promise<void> {
  const place = await storage.getItem(PLACE_KEY);
  if (!place) return;
  await storage.removeItem(PLACE_KEY);
  const photos = await takeLostPhotos();
  if (photos.length === 0) return;
  lost = photos;
  router.push(place as Href);
}

/** For every screen with a camera: `take` is what its button does. */
export function useLostPhoto(take: () => Promise<void>) {
  const takeAgain = useEffectEvent(take);
  useEffect(() => {
    if (lost) void takeAgain();
  }, []);
}
