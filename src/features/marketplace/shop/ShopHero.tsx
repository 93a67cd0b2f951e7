/*
 * Draws the top of a shop: a cover with the name, description and a button to the Page laid over
 * it, and the place beneath. Whatever the shop's settings leave unset is taken from the Page
 * itself, so the hero can be drawn before or without settings. The badges are a component of their
 * own because the title bar of ShopHome shows them too.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import type { Page } from '#/features/pages/page';
import { PremiumBadge, VerifiedBadge } from '#/ui/badges';
import { CachedImage } from '#/ui/CachedImage';
import { getContrastingTextColor } from '#/ui/contrast';
import { Icon } from '#/ui/Icon';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { onDark, shade } from '#/ui/palette';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';

/**
 * The part of a shop's settings that the hero reads. A null field means the shop has set nothing
 * of its own there.
 */
interface ShopLook {
  boutique_cover_url: string | null;
  boutique_description: string | null;
}

/** A shop's face: its cover, what it says of itself, and where it is. */
export function ShopHero({
  page,
  settings,
  color,
}: {
  page: Page;
  settings?: ShopLook | null;
  /** The shop's own, or the theme's. */
  color: string;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const { id, name, address } = page;
  // The shop's cover wins over the Page's. With neither, the primary colour behind the picture
  // fills the space.
  const cover = resolveStoredImageUrl(settings?.boutique_cover_url ?? page.cover_url);
  // `??` passes over null and undefined alone, so settings that are still loading give the Page's
  // description for the time being.
  const description = settings?.boutique_description ?? page.description;
  // Missing parts are dropped before joining: a city and a country give "Lyon, France", a city
  // alone gives "Lyon". Without an address the result is an empty string, which hides the whole
  // line below.
  const place = [address?.city, address?.country].filter(Boolean).join(', ');
  return (
    <View style={styles.hero}>
      <View style={[styles.cover, { backgroundColor: colors.primary }]}>
        {cover && <CachedImage source={{ uri: cover }} style={StyleSheet.absoluteFill} />}
        <View style={[styles.words, { backgroundColor: shade }]}>
          <View style={styles.fill}>
            <View style={styles.line}>
              <Txt heading={2} size="lg" weight="bold" numberOfLines={2} style={styles.onCover}>
                {name}
              </Txt>
              <PageBadges page={page} color={onDark} />
            </View>
            {description && (
              <Txt size="sm" numberOfLines={1} style={styles.onCover}>
                {description}
              </Txt>
            )}
          </View>
          <Tap
            aria-label={t('shopHome.viewPageButton')}
            onPress={() => router.push(pageRoute(id))}
            style={[styles.button, { backgroundColor: color }]}
          >
            <Txt size="sm" weight="semibold" style={{ color: getContrastingTextColor(color) }}>
              {t('shopHome.viewPageButton')}
            </Txt>
          </Tap>
        </View>
      </View>
      {place !== '' && (
        <View style={styles.line}>
          <Icon name="location-outline" size={iconSize.sm} color={colors.textSecondary} />
          <Txt size="sm" color="textSecondary" numberOfLines={1} style={styles.fill}>
            {place}
          </Txt>
        </View>
      )}
    </View>
  );
}

/** What a Page is known for, beside its name. */
export function PageBadges({ page, color }: { page: Page; color?: string }) {
  // The two badges are decided separately. A verified Page on the FREE tier gets the first alone,
  // and a verified one on another tier gets both. A suspended Page gets neither, whatever its
  // tier, as its status cannot be VERIFIED at the same time.
  const { subscription_tier: tier, verification_status: status } = page;
  return (
    <>
      {status === 'VERIFIED' && <VerifiedBadge color={color} />}
      {tier !== 'FREE' && status !== 'SUSPENDED' && <PremiumBadge />}
    </>
  );
}

/**
 * The cover pushes its words to the bottom edge and clips the picture to its rounded corners.
 * `onCover` may shrink, so a long name is cut after two lines instead of pushing the badges out of
 * the row.
 */
const styles = StyleSheet.create({
  hero: { gap: spacing.sm },
  cover: { height: 190, justifyContent: 'flex-end', overflow: 'hidden', borderRadius: radius.lg },
  words: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, padding: 12 },
  fill: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  onCover: { flexShrink: 1, color: onDark },
  button: {
    minHeight: minTouchTarget,
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderRadius: radius.full,
  },
});
