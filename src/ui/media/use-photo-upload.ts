import { useState } from 'react';
import type { PickedAsset } from '#/platform/image-types';
import type { CompressedImage } from './image-compression';
import { type ImagePickerErrorKey, usePhotoPicker } from './use-photo-picker';

interface PhotoUploadSteps {
  prepare: (photo: PickedAsset) => Promise<CompressedImage>;
  /** Stores the photo and returns its reference. */
  send: (image: CompressedImage) => Promise<string>;
}

/**
 * One photo of a form, such as an avatar: shown as soon as it is chosen, then prepared and sent.
 * The form saves `reference`, and waits while `uploading`.
 */
export function usePhotoUpload({ prepare, send }: PhotoUploadSteps) {
  const picker = usePhotoPicker();
  const [sent, setSent] = useState<{ uri: string; reference: string } | null>(null);
  const [pending, setPending] = useState<string | null>(null);
  const [failed, setFailed] = useState(false);

  const choose = async (from: 'gallery' | 'camera' = 'gallery') => {
    setFailed(false);
    const [photo] = await picker.pick({ from });
    if (!photo) return;
    setPending(photo.uri);
    try {
      const reference = await send(await prepare(photo));
      setSent({ uri: photo.uri, reference });
    } catch {
      setFailed(true);
    }
    // After a failure, show the stored photo again, which saving would keep.
    setPending(null);
  };

  const errorKey: ImagePickerErrorKey | 'uploadFailed' | null = failed
    ? 'uploadFailed'
    : picker.errorKey;
  return {
    choose,
    /** The chosen photo on this device; none shows what was stored before. */
    preview: pending ?? sent?.uri ?? null,
    reference: sent?.reference ?? null,
    /** From the choice on: reading a large photo takes a moment before it can be shown and sent. */
    uploading: picker.picking || pending !== null,
    errorKey,
  };
}
