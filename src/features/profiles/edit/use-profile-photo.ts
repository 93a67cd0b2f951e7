/*
 * Sets up usePhotoUpload for one account and one kind of photo: the picked image is resized first,
 * and the result is what gets uploaded.
 */
import {
  AVATAR_IMAGE_PRESET,
  MAX_COVER_IMAGE_DIMENSION,
  resizeToNearestPreset,
  resizeToPreset,
} from '#/ui/media/image-compression';
import { uploadProfileImage } from '#/ui/media/upload';
import { usePhotoUpload } from '#/ui/media/use-photo-upload';
import type { PhotoKind } from '../photos/former-photos';

/** A photo of the person who edits their profile. */
export function useProfilePhoto(accountId: string, kind: PhotoKind) {
  return usePhotoUpload({
    // An avatar is always resized to the same preset. A cover goes to the nearest preset for its
    // measures, with MAX_COVER_IMAGE_DIMENSION passed along.
    prepare: ({ uri, width, height }) =>
      kind === 'avatar'
        ? resizeToPreset(uri, width, height, AVATAR_IMAGE_PRESET, 'PROFILE')
        : resizeToNearestPreset(uri, width, height, 'PROFILE', MAX_COVER_IMAGE_DIMENSION),
    send: ({ base64, mimeType }) => uploadProfileImage(accountId, kind, base64, mimeType),
  });
}
