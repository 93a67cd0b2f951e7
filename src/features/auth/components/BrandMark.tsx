/*
 * Draws a square mark from the configured logo, or from the first letter of the brand name on the
 * primary colour.
 */
import { StyleSheet, View } from 'react-native';
import { BRAND_LOGO_URL, BRAND_NAME } from '#/i18n/brand';
import { CachedImage } from '#/ui/CachedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius } from '#/ui/tokens';

/** The brand's logo, or its initial where none is configured. The name stands beside it. */
export function BrandMark() {
  const colors = useColors();
  // An empty result, not a failed download, is what leads to the initial.
  const logo = resolveStoredImageUrl(BRAND_LOGO_URL);
  if (logo) return <CachedImage source={logo} resizeMode="contain" style={styles.mark} />;
  return (
    <View aria-hidden style={[styles.mark, { backgroundColor: colors.primary }]}>
      <Txt size="xxl" weight="bold" color="primaryContrast">
        {BRAND_NAME.charAt(0)}
      </Txt>
    </View>
  );
}

/**
 * The side of 64 equals `EMBLEM` in `AuthScreen`, whose arc ends halfway down an emblem of that
 * size. The centring serves the initial.
 */
const styles = StyleSheet.create({
  mark: {
    width: 64,
    height: 64,
    borderRadius: radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
