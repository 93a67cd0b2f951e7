import { useRef, useState } from 'react';
import type { PickedAsset } from '#/platform/image-types';
import {
  type CompressedImage,
  PRODUCT_IMAGE_PRESET,
  resizeToPreset,
} from '#/ui/media/image-compression';
import { uploadProductImage } from '#/ui/media/upload';
import { usePhotoPicker } from '#/ui/media/use-photo-picker';

/** A photo of a product or range: stored already, or prepared on this device. */
export type EditedPhoto = { stored: string } | { image: CompressedImage };

export interface SentPhotos {
  /** The references of the photos, in their order. */
  urls: string[];
  /** What the form began with or has taken out: whatever else is stored was added by others. */
  known: string[];
}

type Source = Pick<PickedAsset, 'uri' | 'width' | 'height'>;

const prepare = async ({ uri, width, height }: Source): Promise<EditedPhoto> => ({
  image: await resizeToPreset(uri, width, height, PRODUCT_IMAGE_PRESET, 'PAGE'),
});

/** The photos of a form, in their order. They are sent when it is saved, and each only once. */
export function usePhotos(atFirst: string[], max: number) {
  // As the form began: what is read again beneath it may hold photos that others have added.
  const [stored] = useState(atFirst);
  const picker = usePhotoPicker();
  const [photos, setPhotos] = useState<EditedPhoto[]>(() => stored.map((url) => ({ stored: url })));
  const latest = useRef(photos);
  const working = useRef<Promise<unknown>>(Promise.resolve());
  const sent = useRef(new Map<EditedPhoto, string>());

  const change = (next: EditedPhoto[]) => {
    latest.current = next;
    setPhotos(next);
  };
  /** A save that comes in between waits for this. */
  const follow = <T>(work: Promise<T>) => {
    working.current = Promise.all([working.current, work.catch(() => undefined)]);
    return work;
  };

  const add = async () => {
    const picked = await picker.pick({ limit: max - latest.current.length });
    const prepared = await follow(picker.prepare(picked, prepare));
    change([...latest.current, ...prepared].slice(0, max));
  };
  /** Puts a photo before the others; the last one gives way when there are too many. */
  const addFirst = (source: Source) =>
    follow(prepare(source).then((photo) => change([photo, ...latest.current].slice(0, max))));

  const send = async (photo: EditedPhoto, pageId: string) => {
    if ('stored' in photo) return photo.stored;
    const known = sent.current.get(photo);
    if (known) return known;
    const { base64, mimeType } = photo.image;
    const reference = await uploadProductImage(pageId, base64, mimeType);
    sent.current.set(photo, reference);
    return reference;
  };

  return {
    photos,
    picker,
    canAdd: photos.length < max,
    add,
    addFirst,
    remove: (photo: EditedPhoto) => change(latest.current.filter((other) => other !== photo)),
    /** Uploads new photos. */
    upload: async (pageId: string): Promise<SentPhotos> => {
      await working.current;
      const urls = await Promise.all(latest.current.map((photo) => send(photo, pageId)));
      // An earlier save may have stored them, although its answer was lost.
      const removed = [...sent.current.values()].filter((url) => !urls.includes(url));
      return { urls, known: [...stored, ...removed] };
    },
  };
}

export type Photos = ReturnType<typeof usePhotos>;
