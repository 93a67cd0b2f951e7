import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Avatar } from '#/ui/Avatar';
import { BrandMark } from '#/ui/BrandMark';
import { VerifiedBadge } from '#/ui/badges';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { darkColors, useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { AppPreviewCarousel, carouselHeight } from '../preview/AppPreviewCarousel';
import { Actor, Stage } from '../preview/Stage';
import {
  animationDev001Slide,
  animationDev002Slide,
  animationDev003Slide,
} from '../preview/slides';
import { move, type Track, track } from '../preview/track';

const SLIDES = [animationDev002Slide, animationDev003Slide, animationDev001Slide];

const SWAY = 7000;
const rising = track(0, move(0, SWAY / 2, -8), move(SWAY / 2, SWAY / 2, 0));
const sinking = track(-8, move(0, SWAY / 2, 0), move(SWAY / 2, SWAY / 2, -8));

export interface HeroPhoneProps {
  wide: boolean;
  /** Before the app has arrived nothing can move yet: the phone shows the brand. */
  still?: boolean;
}

/** The app at work, rising out of the brand's colour. */
export function HeroPhone({ wide, still = false }: HeroPhoneProps) {
  const colors = useColors();
  const { t } = useFirstTexts('preview');
  const body = colors === darkColors ? colors.border : colors.textPrimary;
  return (
    <View aria-hidden style={[styles.stage, wide ? styles.stageWide : styles.stageNarrow]}>
      <View style={[styles.arch, { backgroundColor: colors.primary }]} />
      <View style={[styles.phone, { backgroundColor: body }]}>
        <View style={[styles.speaker, { backgroundColor: body }]} />
        <View style={[styles.screen, { backgroundColor: colors.background }]}>
          {still ? (
            <View style={styles.still}>
              <BrandMark />
            </View>
          ) : (
            <AppPreviewCarousel slides={SLIDES} />
          )}
        </View>
      </View>
      {wide && !still && (
        <Stage period={SWAY} loop still={0}>
          <Note sway={rising} style={styles.left}>
            <View style={[styles.seal, { backgroundColor: colors.success }]}>
              <Icon name="checkmark" size={iconSize.lg} color={colors.background} />
            </View>
            <View style={styles.words}>
              <Txt size="sm" weight="bold">
                {t('productScan.resultTitlePositive')}
              </Txt>
              <Txt size="xs" color="textSecondary">
                {t('searchToShop.productName')}
              </Txt>
            </View>
          </Note>
          <Note sway={sinking} style={styles.right}>
            <Avatar name={t('searchToShop.post2Author')} size={40} />
            <View style={styles.words}>
              <View style={styles.author}>
                <Txt size="sm" weight="bold">
                  {t('searchToShop.post2Author')}
                </Txt>
                <VerifiedBadge size={14} />
              </View>
              <Txt size="xs" color="textSecondary">
                {t('searchToShop.post2Excerpt')}
              </Txt>
            </View>
          </Note>
        </Stage>
      )}
    </View>
  );
}

function Note({ sway, style, children }: { sway: Track; style: ViewStyle; children: ReactNode }) {
  const colors = useColors();
  return (
    <Actor translateY={sway} style={[styles.note, { backgroundColor: colors.background }, style]}>
      {children}
    </Actor>
  );
}

const styles = StyleSheet.create({
  stage: { alignItems: 'center', marginTop: spacing.xxl, pointerEvents: 'none' },
  stageWide: { width: '100%', maxWidth: 960 },
  // Up to the edges of a phone's screen.
  stageNarrow: { alignSelf: 'stretch', marginHorizontal: -spacing.md },
  arch: {
    position: 'absolute',
    bottom: 0,
    width: '100%',
    maxWidth: 680,
    height: 340,
    borderTopLeftRadius: 340,
    borderTopRightRadius: 340,
  },
  phone: {
    width: '82%',
    maxWidth: 312,
    paddingTop: 10,
    paddingHorizontal: 10,
    borderTopLeftRadius: 40,
    borderTopRightRadius: 40,
    boxShadow: '0px 24px 60px rgba(0, 0, 0, 0.28)',
  },
  speaker: {
    position: 'absolute',
    top: 20,
    alignSelf: 'center',
    width: 72,
    height: 18,
    zIndex: 1,
    borderRadius: radius.full,
  },
  screen: {
    paddingTop: 34,
    borderTopLeftRadius: 30,
    borderTopRightRadius: 30,
    overflow: 'hidden',
  },
  still: { height: carouselHeight, alignItems: 'center', paddingTop: spacing.xxl },
  note: {
    position: 'absolute',
    width: 248,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    borderRadius: radius.lg,
    boxShadow: '0px 12px 32px rgba(0, 0, 0, 0.16)',
  },
  left: { left: 44, top: 130 },
  right: { right: 44, top: 240 },
  seal: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  words: { flex: 1, gap: 2 },
  author: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
