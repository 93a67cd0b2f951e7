/*
 * Shows a horizontal rail with arrows, moderated images and a full-screen viewer. Its pictures are
 * gradients drawn as inline SVG, so they need no network; the masked sample alone points at the
 * backend.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { config } from '#/config';
import { Button } from '../Button';
import { ModeratedImage } from '../ModeratedImage';
import { PhotoViewer, type PhotoViewerItem } from '../PhotoViewer';
import { RailArrowOverlay, useHorizontalRail } from '../rail';
import { radius, spacing } from '../tokens';
import { Group } from './Group';

/**
 * The encoding is needed because of the `#` in the colours and in `url(#g)`: left raw, it would
 * start a URL fragment and cut the picture off. `#f6c1d4` becomes `%23f6c1d4`.
 */
const picture = (from: string, to: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600"><defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs><rect width="600" height="600" fill="url(#g)"/><circle cx="300" cy="300" r="150" fill="#fff" opacity=".3"/></svg>`,
  )}`;

/**
 * Each colour pair differs, so each URI does too and can serve as a key in the rail.
 */
const pictures = [
  picture('#f6c1d4', '#c8447a'),
  picture('#f9dcc4', '#b76e00'),
  picture('#cfe8e4', '#0b7285'),
  picture('#e0d4f0', '#6a4c93'),
  picture('#fff1c1', '#e0a030'),
  picture('#d5e8d4', '#1e7e4b'),
];

export function Pictures() {
  const { railProps, arrows } = useHorizontalRail();
  // State, so that deleting a photo in the viewer really removes it: with `'old'` the filter
  // leaves only the first entry. The `!` tells the type checker that these indexes exist.
  const [photos, setPhotos] = useState<PhotoViewerItem[]>([
    { id: null, url: pictures[0]! },
    { id: 'old', url: pictures[1]! },
  ]);
  const [viewing, setViewing] = useState(false);
  return (
    <>
      <Group title="Rail">
        <View>
          <ScrollView {...railProps} contentContainerStyle={styles.rail}>
            {pictures.map((uri) => (
              <ModeratedImage key={uri} uri={uri} style={styles.card} />
            ))}
          </ScrollView>
          <RailArrowOverlay {...arrows} />
        </View>
      </Group>
      <Group title="Modération">
        <View style={styles.pair}>
          <ModeratedImage
            uri={`${config.backendUrl}/masked.png`}
            actions={['BLUR', 'MASK']}
            style={styles.half}
          />
          <ModeratedImage
            uri={pictures[3]}
            actions={['BLUR']}
            accessibilityLabel="Photo révélée"
            style={styles.half}
          />
        </View>
      </Group>
      <Group title="Photos en plein écran">
        <Button kind="secondary" title="Voir les photos" onPress={() => setViewing(true)} />
        <PhotoViewer
          visible={viewing}
          photos={photos}
          onClose={() => setViewing(false)}
          onSetAsCurrent={() => {}}
          onDeleteCurrent={() => {}}
          onDeleteHistoryItem={(id) => setPhotos(photos.filter((photo) => photo.id !== id))}
        />
      </Group>
    </>
  );
}

/**
 * Six cards of 160 take 960 before gaps, more than a phone's width, so the rail has something to
 * scroll.
 */
const styles = StyleSheet.create({
  rail: { gap: spacing.sm },
  card: { width: 160, height: 200, borderRadius: radius.lg },
  pair: { flexDirection: 'row', gap: spacing.sm },
  half: { flex: 1, aspectRatio: 1, borderRadius: radius.lg },
});
