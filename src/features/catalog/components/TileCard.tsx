import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { QuickAddButton } from './QuickAddButton';

/** The tile of a product or range. */
export function TileCard({
  name,
  about,
  photo,
  ribbon,
  width,
  onPress,
  onAddToCart,
  children,
}: {
  name: string;
  /** What stands below the name, in words for screen readers. */
  about?: string;
  photo?: string;
  /** Lies over the photo. */
  ribbon?: ReactNode;
  width: number;
  onPress: () => void;
  onAddToCart?: () => Promise<unknown>;
  /** What stands below the name. */
  children: ReactNode;
}) {
  const colors = useColors();
  return (
    <View style={[styles.card, { width, backgroundColor: colors.surface }]}>
      <Tap aria-label={name} accessibilityHint={about} onPress={onPress} style={styles.content}>
        <CachedImage
          source={{ uri: resolveStoredImageUrl(photo) }}
          style={[styles.photo, { backgroundColor: colors.border }]}
        />
        {ribbon}
        <Txt size="sm" weight="medium" numberOfLines={2}>
          {name}
        </Txt>
        {children}
      </Tap>
      {onAddToCart && <QuickAddButton onAdd={onAddToCart} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: radius.lg, padding: spacing.sm },
  content: { gap: spacing.xs },
  photo: { width: '100%', aspectRatio: 1, borderRadius: radius.md },
});
