/*
 * Prepares and uploads a photo picked for a Page. An avatar is resized to one fixed preset, both
 * kinds of cover to the nearest preset with a maximum dimension; the result is then uploaded for
 * the account, Page and kind.
 */
import { useAccountId } from '#/core/session';
import {
  AVATAR_IMAGE_PRESET,
  MAX_COVER_IMAGE_DIMENSION,
  resizeToNearestPreset,
  resizeToPreset,
} from '#/ui/media/image-compression';
import { uploadPageImage } from '#/ui/media/upload';
import { usePhotoUpload } from '#/ui/media/use-photo-upload';

/** A photo of a Page that is being edited. */
export function usePagePhoto(pageId: string, kind: 'avatar' | 'cover' | 'boutique_cover') {
  const accountId = useAccountId() ?? '';
  return usePhotoUpload({
    prepare: ({ uri, width, height }) =>
      kind === 'avatar'
        ? resizeToPreset(uri, width, height, AVATAR_IMAGE_PRESET, 'PAGE')
        : resizeToNearestPreset(uri, width, height, 'PAGE', MAX_COVER_IMAGE_DIMENSION),
    send: ({ base64, mimeType }) => uploadPageImage(accountId, pageId, kind, base64, mimeType),
  });
}
