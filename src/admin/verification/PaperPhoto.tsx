/*
 * Shows a small photo that opens in a viewer within the app. Where there is no usable address, or
 * the image failed to load, a placeholder tile with the same label takes its place. Thumbnail and
 * viewer get the same resolved address, and both are asked to work in memory.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { resolveSignedImageUrl } from '#/ui/media/stored-media';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { iconSize, radius } from '#/ui/tokens';

/** A photo of somebody's papers, which opens in full here: another app would keep it. */
export function PaperPhoto({ uri, label }: { uri: string | null | undefined; label: string }) {
  const colors = useColors();
  // Holds the address that failed and not a mere flag: if A fails and a reload brings B, the two
  // differ and B gets its own try.
  const [failed, setFailed] = useState<string>();
  const [isOpen, setOpen] = useState(false);
  const address = resolveSignedImageUrl(uri);
  // The placeholder can't be pressed, since there is nothing to open in full.
  if (!address || failed === address) {
    return (
      <View
        role="img"
        aria-label={label}
        style={[styles.tile, styles.none, { borderColor: colors.border }]}
      >
        <Icon name="image-outline" size={iconSize.lg} color={colors.textSecondary} />
      </View>
    );
  }
  return (
    <>
      <Tap aria-label={label} onPress={() => setOpen(true)}>
        <CachedImage
          inMemory
          source={{ uri: address }}
          onError={() => setFailed(address)}
          style={[styles.tile, { backgroundColor: colors.border }]}
        />
      </Tap>
      <PhotoViewer
        inMemory
        visible={isOpen}
        photos={[{ id: null, url: address }]}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  tile: { width: 72, height: 72, borderRadius: radius.md },
  none: { borderWidth: 1, alignItems: 'center', justifyContent: 'center' },
});
