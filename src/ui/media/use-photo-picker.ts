import { useUnstableGlobalHref } from 'expo-router';
import { useState } from 'react';
import { plainAddress } from '#/core/return-path';
import { pickFromLibrary } from '#/platform/image-picker';
import type { PickedAsset } from '#/platform/image-types';
import { partitionAllowedImages } from './image-formats';
import { takePhotoAt } from './lost-photo';

/** Each has its text under "common:imagePicker."; `someFailed` counts the failures. */
export type ImagePickerErrorKey =
  | 'cameraPermissionDenied'
  | 'galleryPermissionDenied'
  | 'unsupportedFormat'
  | 'unsupportedFormatSome'
  | 'failed'
  | 'someFailed';

export interface PickRequest {
  from?: 'gallery' | 'camera';
  /** The most photos to take from the gallery. */
  limit?: number;
  quality?: number;
  /** Also hand over the photos' data as picked. Costs memory: whole photos stay in it. */
  base64?: boolean;
}

async function choose(
  place: string,
  { from = 'gallery', limit = 1, quality = 1, base64 = false }: PickRequest,
) {
  const none: PickedAsset[] = [];
  const failed = (errorKey: ImagePickerErrorKey) => ({ photos: none, errorKey });
  try {
    const options = { limit, quality, base64 };
    const assets = await (from === 'camera'
      ? takePhotoAt(place, options)
      : pickFromLibrary(options));
    if (assets === 'denied') return failed(`${from}PermissionDenied`);
    const { allowed, rejected } = partitionAllowedImages(assets);
    if (rejected.length === 0) return { photos: allowed.slice(0, limit), errorKey: null };
    if (allowed.length === 0) return failed('unsupportedFormat');
    return { photos: allowed.slice(0, limit), errorKey: 'unsupportedFormatSome' as const };
  } catch {
    return failed('failed');
  }
}

const nextTurn = () => new Promise((resolve) => setTimeout(resolve, 0));

/** Lets a person choose or take photos, checks their format and prepares them. Never throws. */
export function usePhotoPicker() {
  const place = plainAddress(useUnstableGlobalHref());
  const [picking, setPicking] = useState(false);
  const [errorKey, setErrorKey] = useState<ImagePickerErrorKey | null>(null);
  const [errorCount, setErrorCount] = useState(0);
  const [progress, setProgress] = useState<{ done: number; total: number } | null>(null);

  const clearError = () => {
    setErrorKey(null);
    setErrorCount(0);
  };

  /** The chosen photos in an accepted format, in order; empty when the person cancelled. */
  const pick = async (request: PickRequest = {}): Promise<PickedAsset[]> => {
    clearError();
    if ((request.limit ?? 1) < 1) return [];
    setPicking(true);
    const { photos, errorKey } = await choose(place, request);
    setErrorKey(errorKey);
    setPicking(false);
    return photos;
  };

  /** Works on one photo after the other, and keeps those that succeed. */
  const prepare = async <Photo, T>(
    photos: readonly Photo[],
    work: (photo: Photo) => Promise<T>,
  ): Promise<T[]> => {
    const prepared: T[] = [];
    const total = photos.length;
    let failed = 0;
    if (total === 0) return prepared;
    setPicking(true);
    setProgress({ done: 0, total });
    for (const photo of photos) {
      try {
        prepared.push(await work(photo));
      } catch {
        failed++;
      }
      setProgress({ done: prepared.length + failed, total });
      // Gives the screen the time to show how far it is.
      await nextTurn();
    }
    setProgress(null);
    setPicking(false);
    if (prepared.length === 0) setErrorKey('failed');
    else if (failed > 0) {
      setErrorKey('someFailed');
      setErrorCount(failed);
    }
    return prepared;
  };

  return { picking, errorKey, errorCount, progress, pick, prepare, clearError };
}
