import { View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { useReducedMotion } from '#/ui/motion';
import { Txt } from '#/ui/Txt';
import { landingBrandTileWidth, landingBrandTileWidthNarrow } from '#/ui/tokens';
import { BrandMarquee } from '../BrandMarquee';
import type { LandingStyles } from '../landing-styles';

export function BrandsBand({
  brands,
  wide,
  styles,
}: {
  brands: readonly string[];
  wide: boolean;
  styles: LandingStyles;
}) {
  const still = useReducedMotion();
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  return (
    <View style={styles.brands}>
      <Txt size="xs" weight="semibold" color="textSecondary" center style={styles.brandsLabel}>
        {t('brandsLabel')}
      </Txt>
      <BrandMarquee
        setWidth={brands.length * (wide ? landingBrandTileWidth : landingBrandTileWidthNarrow)}
        renderSet={() =>
          brands.map((brand) => (
            <View key={brand} style={[styles.brandTile, still && styles.brandTileStill]}>
              <Txt color="textSecondary" center style={styles.brandName}>
                {brand}
              </Txt>
            </View>
          ))
        }
      />
    </View>
  );
}
