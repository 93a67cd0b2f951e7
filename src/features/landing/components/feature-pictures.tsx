/*
 * Draws three small illustrations from live interface parts and sample pictures: a scan, a
 * conversation and a shop. Each fills the same Frame, a tinted panel of fixed height. Colours are
 * read from the theme at render and applied inline, while sizes and positions stay in the static
 * sheet at the end.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Avatar } from '#/ui/Avatar';
import { VerifiedBadge } from '#/ui/badges';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { pictures } from '../preview/pictures';
import { CornerBracket } from '../preview/scan-scenes';

/**
 * Being aria-hidden, the frame hides all its children from screen readers. Put nothing in it that
 * has to be read out or pressed.
 */
function Frame({ children }: { children: ReactNode }) {
  const { primaryTint } = useColors();
  return (
    <View aria-hidden style={[styles.frame, { backgroundColor: primaryTint }]}>
      {children}
    </View>
  );
}

/** A product in the scanner's sight, found authentic. */
export function ScannerPicture() {
  // The brackets and the verdict come after the product because later siblings are painted on top
  // where they overlap.
  const colors = useColors();
  return (
    <Frame>
      <View style={styles.sight}>
        <CachedImage source={pictures.secondPage} style={styles.product} />
        <CornerBracket corner="topLeft" color={colors.primary} />
        <CornerBracket corner="topRight" color={colors.primary} />
        <CornerBracket corner="bottomLeft" color={colors.primary} />
        <CornerBracket corner="bottomRight" color={colors.primary} />
      </View>
      <View style={[styles.verdict, { backgroundColor: colors.success }]}>
        <Icon name="checkmark" size={iconSize.md} color={colors.background} />
      </View>
    </Frame>
  );
}

/** A post and a reply to it. */
export function CommunityPicture() {
  // The reply takes the post style first and the answer style after it. That order lets answer
  // move the bubble to the right and shift its small corner from top left to bottom right.
  const colors = useColors();
  const { t } = useFirstTexts('preview', { keyPrefix: 'searchToShop' });
  return (
    <Frame>
      <View style={[styles.post, { backgroundColor: colors.background }]}>
        <Avatar name={t('post2Author')} size={28} />
        <Txt size="xs" numberOfLines={2} style={styles.words}>
          {t('post2Excerpt')}
        </Txt>
      </View>
      <View style={[styles.post, styles.answer, { backgroundColor: colors.primary }]}>
        <Txt size="xs" color="primaryContrast" numberOfLines={2} style={styles.words}>
          {t('post1Excerpt')}
        </Txt>
        <Icon name="heart" size={iconSize.sm} color={colors.primaryContrast} />
      </View>
    </Frame>
  );
}

/** A shop whose identity was checked, with what it sells. */
export function ShopsPicture() {
  // Each picture serves as its own React key, so the three in the row must differ from one
  // another.
  const colors = useColors();
  const { t } = useFirstTexts('preview', { keyPrefix: 'searchToShop' });
  return (
    <Frame>
      <View style={[styles.shop, { backgroundColor: colors.background }]}>
        <View style={styles.shopName}>
          <Txt size="sm" weight="bold">
            {t('shop3Name')}
          </Txt>
          <VerifiedBadge size={iconSize.sm} />
        </View>
        <View style={styles.goods}>
          {[pictures.genuineProduct, pictures.secondPage, pictures.thirdPage].map((picture) => (
            <CachedImage key={picture} source={picture} style={styles.good} />
          ))}
        </View>
      </View>
    </Frame>
  );
}

/**
 * The verdict badge is placed from the middle of the frame, so it keeps to the sight at any frame
 * width. Its right edge lies at 50% and the margin of -86 pushes it 86 past the middle; half the
 * sight is 148 / 2 = 74, so the badge sticks out by 12. Change the sight's width and this margin
 * together. The product's margin of 10 leaves it 128 by 112 inside the sight.
 */
const styles = StyleSheet.create({
  frame: {
    height: 172,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    marginTop: spacing.md,
    padding: spacing.md,
    borderRadius: radius.lg,
    overflow: 'hidden',
  },
  sight: { width: 148, height: 132 },
  product: { ...StyleSheet.absoluteFill, margin: 10, borderRadius: radius.md },
  verdict: {
    position: 'absolute',
    right: '50%',
    bottom: 14,
    width: 34,
    height: 34,
    marginRight: -86,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  post: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    width: '86%',
    maxWidth: 260,
    padding: 10,
    borderRadius: radius.lg,
    borderTopLeftRadius: radius.sm,
    alignSelf: 'flex-start',
  },
  answer: {
    alignSelf: 'flex-end',
    borderTopLeftRadius: radius.lg,
    borderBottomRightRadius: radius.sm,
  },
  words: { flex: 1 },
  shop: { width: '100%', maxWidth: 260, gap: 10, padding: 12, borderRadius: radius.lg },
  shopName: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  goods: { flexDirection: 'row', gap: spacing.sm },
  good: { flex: 1, height: 76, borderRadius: radius.md },
});
