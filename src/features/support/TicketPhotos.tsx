/*
 * Turns storage paths into signed addresses through `ticketPhotosQuery` and shows them as
 * thumbnails that open a shared viewer. The viewer gets the same list as the thumbnails, so the
 * index of a pressed thumbnail is also its place there.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { QueryError } from '#/ui/Loaded';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { Tap } from '#/ui/Tap';
import { radius, spacing } from '#/ui/tokens';
import { ticketPhotosQuery } from './tickets';

/** The photos sent with a ticket, each of which opens in full; nothing while there are none to show. */
export function TicketPhotos({
  paths,
  size,
  inMemory,
}: {
  paths: readonly string[];
  size: number;
  /** As of `CachedImage`. */
  inMemory?: boolean;
}) {
  const { t } = useTranslation('common');
  const query = useQuery({ ...ticketPhotosQuery(paths), enabled: paths.length > 0 });
  const photos = query.data ?? [];
  // An index into `photos`, not into `paths`: a photo that is gone is left out, so the two lists
  // can differ in length. Null means closed, which is why 0 can stand for the first photo.
  const [viewed, setViewed] = useState<number | null>(null);
  // The error shows only when there is nothing to fall back on; if a later refetch fails, the
  // photos already loaded stay.
  if (query.error && !query.data) return <QueryError query={query} />;
  if (photos.length === 0) return null;
  return (
    <View style={styles.row}>
      {photos.map((uri, index) => (
        <Tap key={uri} aria-label={t('photoViewer.imageLabel')} onPress={() => setViewed(index)}>
          <CachedImage
            source={{ uri }}
            inMemory={inMemory}
            style={{ width: size, height: size, borderRadius: radius.md }}
          />
        </Tap>
      ))}
      <PhotoViewer
        visible={viewed !== null}
        inMemory={inMemory}
        photos={photos.map((url) => ({ id: null, url }))}
        initialIndex={viewed ?? 0}
        onClose={() => setViewed(null)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
