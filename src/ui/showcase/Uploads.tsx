/*
 * Runs the app's real photo code in two ways. The first picks one avatar and hands the resizing
 * and sending steps to `usePhotoUpload`. The second keeps the steps apart: picked photos are made
 * smaller and held in state, and a separate button uploads them and collects the references that
 * come back. Both need the signed-in account's id for the upload.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { useAccountId } from '#/core/session';
import { Avatar } from '../Avatar';
import { Button } from '../Button';
import { CachedImage } from '../CachedImage';
import {
  AVATAR_IMAGE_PRESET,
  type CompressedImage,
  resizeToNearestPreset,
  resizeToPreset,
} from '../media/image-compression';
import { PhotoPickerStatus } from '../media/PhotoPickerStatus';
import { resolveStoredImageUrl } from '../media/stored-media';
import { uploadPostImage, uploadProfileImage } from '../media/upload';
import { usePhotoPicker } from '../media/use-photo-picker';
import { usePhotoUpload } from '../media/use-photo-upload';
import { Txt } from '../Txt';
import { radius, spacing } from '../tokens';
import { Group } from './Group';

/**
 * Counts 1000 bytes to a kilobyte and rounds: 48 600 gives "49 ko", and anything under 500 gives
 * "0 ko".
 */
const kilobytes = (bytes: number) => `${Math.round(bytes / 1000)} ko`;

/** What an edit form does with an avatar: one photo, sent as soon as it is chosen. */
function OnePhoto() {
  const accountId = useAccountId() ?? '';
  const photo = usePhotoUpload({
    prepare: ({ uri, width, height }) => resizeToPreset(uri, width, height, AVATAR_IMAGE_PRESET),
    send: ({ base64, mimeType }) => uploadProfileImage(accountId, 'avatar', base64, mimeType),
  });
  // One line of text reports the outcome: an error key comes first, then the stored reference,
  // then the note that there is nothing to save. The key is shown as it is, untranslated.
  return (
    <Group title="La photo d'un formulaire">
      <View style={styles.one}>
        <Avatar uri={photo.preview} name="Awa Ndiaye" size={72} />
        <Button
          title="Changer la photo"
          kind="secondary"
          compact
          busy={photo.uploading}
          onPress={() => photo.choose()}
        />
      </View>
      <Txt size="xs" color={photo.errorKey ? 'danger' : 'textSecondary'}>
        {photo.errorKey ?? photo.reference ?? 'Rien à enregistrer'}
      </Txt>
    </Group>
  );
}

/** What the post composer does with photos: choose, check, make smaller, send. */
function ManyPhotos() {
  const accountId = useAccountId();
  const picker = usePhotoPicker();
  const [images, setImages] = useState<CompressedImage[]>([]);
  // Matched to `images` by index: the reference at 2 belongs to the third photo.
  const [references, setReferences] = useState<string[]>([]);
  const [sending, setSending] = useState(false);
  const [error, setError] = useState('');

  const choose = async () => {
    const photos = await picker.pick({ limit: 6 });
    // Cleared before the new photos come in. Otherwise the first new photo would be shown with the
    // stored picture of an earlier upload, as the two lists pair up by index.
    setReferences([]);
    setImages(
      await picker.prepare(photos, ({ uri, width, height }) =>
        resizeToNearestPreset(uri, width, height),
      ),
    );
  };

  const send = async () => {
    setSending(true);
    setError('');
    try {
      // `map` starts all uploads at once. The fallback for the account id only satisfies the type,
      // as the button is disabled without an account.
      const sent = images.map(({ base64, mimeType }) =>
        uploadPostImage(accountId ?? '', base64, mimeType, 'POST'),
      );
      // `Promise.all` keeps the order of `images`, whichever upload ends first, so the indexes
      // still match. If one fails, no reference is stored, though the others run on.
      setReferences(await Promise.all(sent));
    } catch (failure) {
      setError(errorText(failure));
    }
    // Reached after success and failure alike, because the `catch` doesn't throw the error again.
    setSending(false);
  };

  // The index is enough as a key, since a new choice replaces the whole list and nothing reorders
  // it.
  return (
    <Group title="Choisir et envoyer des photos">
      <Button
        title="Choisir des photos"
        kind="secondary"
        icon="images-outline"
        busy={picker.picking}
        onPress={choose}
      />
      <PhotoPickerStatus {...picker} />
      <View style={styles.photos}>
        {images.map((image, index) => (
          <View key={index}>
            <CachedImage
              source={resolveStoredImageUrl(references[index]) ?? image.uri}
              style={styles.photo}
            />
            <Txt size="xs" center>
              {`${image.width} × ${image.height}, ${kilobytes(image.bytes)}`}
            </Txt>
          </View>
        ))}
      </View>
      {images.length > 0 && (
        <Button title="Envoyer" busy={sending} disabled={!accountId} onPress={send} />
      )}
      {error !== '' && <Txt color="danger">{error}</Txt>}
      {references.map((reference) => (
        <Txt key={reference} size="xs">
          {reference}
        </Txt>
      ))}
    </Group>
  );
}

export function Uploads() {
  return (
    <>
      <OnePhoto />
      <ManyPhotos />
    </>
  );
}

const styles = StyleSheet.create({
  one: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  photo: { width: 104, height: 104, borderRadius: radius.md },
});
