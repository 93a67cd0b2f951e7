import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { Tap } from '#/ui/Tap';
import { radius, spacing } from '#/ui/tokens';

/** The pictures that are judged, whatever moderation hid of them; each opens in full. None stays on the device. */
export function CasePictures({ urls }: { urls: readonly string[] }) {
  const { t } = useTranslation('common');
  const [viewed, setViewed] = useState<number | null>(null);
  if (urls.length === 0) return null;
  return (
    <View style={styles.pictures}>
      {urls.map((url, index) => (
        <Tap
          key={url}
          aria-label={t('photoViewer.imageLabel')}
          onPress={() => setViewed(index)}
          style={index === 0 ? styles.first : styles.other}
        >
          <CachedImage
            inMemory
            source={{ uri: resolveStoredImageUrl(url) }}
            style={styles.picture}
          />
        </Tap>
      ))}
      <PhotoViewer
        inMemory
        visible={viewed !== null}
        photos={urls.map((url) => ({ id: null, url }))}
        initialIndex={viewed ?? 0}
        onClose={() => setViewed(null)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  first: { width: '100%', height: 220 },
  other: { width: 72, height: 72 },
  picture: { width: '100%', height: '100%', borderRadius: radius.md },
});
