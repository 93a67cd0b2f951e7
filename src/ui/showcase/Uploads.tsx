import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { Button } from '../Button';
import { CachedImage } from '../CachedImage';
import { type CompressedImage, resizeToNearestPreset } from '../media/image-compression';
import { PhotoPickerStatus } from '../media/PhotoPickerStatus';
import { resolveStoredImageUrl } from '../media/stored-media';
import { uploadPostImage } from '../media/upload';
import { usePhotoPicker } from '../media/usePhotoPicker';
import { Txt } from '../Txt';
import { radius, spacing } from '../tokens';
import { Group } from './Group';

const kilobytes = (bytes: number) => `${Math.round(bytes / 1000)} ko`;

/** What the post composer does with photos: choose, check, make smaller, send. */
export function Uploads() {
  const accountId = useSessionStore((state) => state.session?.user.id);
  const picker = usePhotoPicker();
  const [images, setImages] = useState<CompressedImage[]>([]);
  const [references, setReferences] = useState<string[]>([]);
  const [sending, setSending] = useState(false);
  const [error, setError] = useState('');

  const choose = async () => {
    const photos = await picker.pick({ limit: 6 });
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
      const sent = images.map(({ base64, mimeType }) =>
        uploadPostImage(accountId ?? '', base64, mimeType, 'POST'),
      );
      setReferences(await Promise.all(sent));
    } catch (failure) {
      setError(errorText(failure));
    }
    setSending(false);
  };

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

const styles = StyleSheet.create({
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  photo: { width: 104, height: 104, borderRadius: radius.md },
});
