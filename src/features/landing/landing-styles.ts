/*
 * Builds the one style sheet that the landing page's parts share, from a colour palette and a wide
 * or narrow flag. The values that depend on the flag are worked out first, then used throughout
 * the sheet. The parts receive the finished sheet as a prop and combine its entries in lists,
 * where a later entry overrides an earlier one. Entries such as growing, questionOpen and
 * sectionFollows are made for that: they hold just what differs and have to come after their base.
 */
import { StyleSheet, type TextStyle } from 'react-native';
import type { ColorPalette } from '#/ui/theme';
import {
  cardShadow,
  landingBrandTileWidth,
  landingBrandTileWidthNarrow,
  landingButtonHeight,
  landingHeaderMaxWidth,
  landingHeadingFontFamily,
  landingHeroFontFamily,
  landingHeroTextMaxWidth,
  landingHeroTitleSize,
  landingHeroTitleSizeNarrow,
  landingIconBox,
  landingMaxWidth,
  landingSectionPaddingY,
  landingSectionPaddingYNarrow,
  landingSectionTitleSize,
  landingSectionTitleSizeNarrow,
  minTouchTarget,
  radius,
  spacing,
  typography,
  weight,
} from '#/ui/tokens';

/**
 * The web font loader registers the face under this name and heroAccent asks for it by the same
 * name, so both must use this constant or the accent words stay in the fallback font. The name has
 * a space, hence the quotes around it in heroAccent. The italic style and regular weight there
 * also match what the loader declares for the face.
 */
export const LANDING_ACCENT_FONT = 'Landing Accented';

/**
 * Steps of the shared type scale. Where the flag picks between two of them, the wide layout takes
 * the next step up: the brand goes from lg to xl.
 */
const { size } = typography;
/**
 * Shared by the brand, the brand names, the section titles and the pricing title, so that they
 * change weight together.
 */
const black = '800';

// Browsers know it and phones pass it over: lines of like length, and no last word on its own.
const balanced = { textWrap: 'balance' } as TextStyle;

/**
 * Derived from the function, so an entry added to the sheet is known at once wherever styles are
 * passed, and removing one that is still used fails the type check.
 */
export type LandingStyles = ReturnType<typeof createLandingStyles>;

/**
 * Uses no hook and measures no window: the caller chooses palette and width. This lets the build
 * render the narrow and the wide first screen with no real screen at hand. Each call makes a new
 * sheet, so it is worth keeping the result while neither argument changes.
 */
export function createLandingStyles(colors: ColorPalette, wide: boolean) {
  // Sets both the size and the line height of the hero title, so the two scale together. The line
  // height is 1.1 times the size, rounded: a size of 50 would give 55.
  const heroTitleSize = wide ? landingHeroTitleSize : landingHeroTitleSizeNarrow;
  // Works the same way for section titles with a factor of 1.15, so a size of 40 would give a line
  // height of 46.
  const titleSize = wide ? landingSectionTitleSize : landingSectionTitleSizeNarrow;
  // Goes above and below each section, so two plain neighbours have twice this between their
  // contents. A section with sectionFollows drops its top padding and leaves it once. That works
  // because paddingTop takes precedence over paddingVertical.
  const paddingY = wide ? landingSectionPaddingY : landingSectionPaddingYNarrow;
  // The one side padding for the header, hero, brands label, sections and footer. Using the same
  // value keeps their edges in line on screens too narrow for the maximum widths to matter.
  const gutter = wide ? spacing.lg : spacing.md;
  // Kept outside the sheet because it is used twice: as the card entry and spread into pricing.
  // There the spread has to come first, so that pricing's own padding and gap replace these.
  const card = {
    padding: spacing.lg,
    gap: spacing.sm,
    borderWidth: 1,
    borderRadius: radius.xl,
    borderColor: colors.border,
    backgroundColor: colors.background,
  } as const;

  // Wide cards start a little under an even share to leave room for the gap. In a grid 1000 wide,
  // two reach cards at 49% take 980, so a gap of up to 20 fits before the second would wrap;
  // flexGrow then fills the rest. Narrow cards stack and need no basis, hence the empty objects.
  // In the wide footer the brand has 1.4 parts beside columns of 1: with three columns, 440 of
  // free width would split into 140 and three times 100.
  return StyleSheet.create({
    page: { flex: 1, backgroundColor: colors.surface },

    header: {
      alignItems: 'center',
      backgroundColor: colors.background,
      borderBottomWidth: 1,
      borderBottomColor: colors.border,
    },
    headerRow: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: wide ? spacing.lg : spacing.md,
      width: '100%',
      maxWidth: landingHeaderMaxWidth,
      minHeight: minTouchTarget + spacing.lg,
      paddingHorizontal: gutter,
    },
    brand: {
      flexShrink: 1,
      marginRight: 'auto',
      color: colors.primary,
      fontSize: wide ? size.xl : size.lg,
      fontWeight: black,
      letterSpacing: -0.5,
    },
    navLink: { minHeight: minTouchTarget, justifyContent: 'center' },
    languages: {
      flexDirection: 'row',
      padding: 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.full,
    },
    language: {
      minWidth: 44,
      minHeight: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.full,
    },
    languageActive: { backgroundColor: colors.primary },
    startButton: {
      minHeight: minTouchTarget,
      justifyContent: 'center',
      paddingHorizontal: wide ? spacing.lg : spacing.md,
      borderWidth: 1,
      borderColor: colors.primary,
      borderRadius: radius.full,
    },
    startButtonText: { fontSize: wide ? size.md : size.sm, lineHeight: 20 },

    hero: { alignItems: 'center', paddingTop: wide ? 72 : 40, paddingHorizontal: gutter },
    eyebrow: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      paddingHorizontal: spacing.md,
      paddingVertical: 6,
      borderRadius: radius.full,
      backgroundColor: colors.primaryTint,
    },
    eyebrowDot: {
      width: 8,
      height: 8,
      borderRadius: radius.full,
      backgroundColor: colors.primary,
    },
    eyebrowText: { fontSize: wide ? size.md : size.sm },
    heroTitle: {
      ...balanced,
      maxWidth: landingHeroTextMaxWidth + 4 * spacing.xxl,
      marginTop: spacing.lg,
      fontFamily: landingHeroFontFamily,
      fontSize: heroTitleSize,
      lineHeight: Math.round(heroTitleSize * 1.1),
      fontWeight: weight.bold,
      letterSpacing: -1,
    },
    heroAccent: {
      fontFamily: `'${LANDING_ACCENT_FONT}', ${landingHeadingFontFamily}`,
      fontStyle: 'italic',
      fontWeight: weight.regular,
    },
    heroSubtitle: {
      ...balanced,
      maxWidth: landingHeroTextMaxWidth,
      marginTop: spacing.md,
      fontSize: wide ? size.lg : size.md,
      lineHeight: wide ? 30 : 24,
    },
    bold: { fontWeight: weight.bold },
    heroActions: {
      flexDirection: wide ? 'row' : 'column',
      width: wide ? 'auto' : '100%',
      maxWidth: wide ? undefined : 400,
      gap: spacing.md,
      marginTop: spacing.xl,
    },
    bigButton: {
      minHeight: landingButtonHeight,
      justifyContent: 'center',
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.sm,
      borderWidth: 1,
      borderColor: colors.primary,
      borderRadius: radius.full,
    },
    bigButtonMain: { backgroundColor: colors.primary },

    brands: {
      borderTopWidth: 1,
      borderBottomWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.background,
      overflow: 'hidden',
    },
    brandsLabel: {
      paddingTop: spacing.lg,
      paddingBottom: spacing.sm,
      paddingHorizontal: gutter,
      textTransform: 'uppercase',
      letterSpacing: 1.2,
    },
    brandTile: {
      width: wide ? landingBrandTileWidth : landingBrandTileWidthNarrow,
      minHeight: wide ? 80 : 72,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: spacing.sm,
      borderRightWidth: 1,
      borderRightColor: colors.border,
    },
    // Names that wrap onto lines need none between them.
    brandTileStill: { borderRightWidth: 0 },
    brandName: {
      fontFamily: landingHeroFontFamily,
      fontSize: wide ? size.lg : size.md,
      fontWeight: black,
    },

    section: { alignItems: 'center', paddingVertical: paddingY, paddingHorizontal: gutter },
    sectionFollows: { paddingTop: 0 },
    tinted: { backgroundColor: colors.primaryTint },
    pill: {
      paddingHorizontal: 12,
      paddingVertical: spacing.xs,
      borderWidth: 1,
      borderColor: colors.primaryTintBorder,
      borderRadius: radius.full,
    },
    title: {
      ...balanced,
      marginTop: spacing.md,
      fontSize: titleSize,
      lineHeight: Math.round(titleSize * 1.15),
      fontWeight: black,
      letterSpacing: -1,
    },
    subtitle: { ...balanced, maxWidth: landingHeroTextMaxWidth, marginTop: spacing.sm },
    content: {
      width: '100%',
      maxWidth: landingMaxWidth,
      marginTop: spacing.xl,
      alignItems: 'center',
    },
    grid: {
      width: '100%',
      flexDirection: wide ? 'row' : 'column',
      flexWrap: wide ? 'wrap' : 'nowrap',
      // One column of cards looks lost when a tablet stretches it.
      maxWidth: wide ? undefined : 600,
      gap: spacing.md,
    },
    card,
    feature: wide ? { flexBasis: '32%', flexGrow: 1 } : {},
    reach: wide ? { flexBasis: '49%', flexGrow: 1 } : {},
    safety: wide ? { flexBasis: '23%', flexGrow: 1 } : {},
    growing: { borderStyle: 'dashed', borderColor: colors.primaryTintBorder },
    crowd: { flexDirection: 'row' },
    crowdFace: {
      marginRight: -6,
      borderWidth: 2,
      borderColor: colors.background,
      borderRadius: radius.full,
    },
    cardTitle: { fontWeight: weight.bold },
    iconBox: {
      width: landingIconBox,
      height: landingIconBox,
      alignItems: 'center',
      justifyContent: 'center',
      marginBottom: spacing.xs,
      borderRadius: radius.lg,
      backgroundColor: colors.primary,
    },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
    // Keeps to the foot of its card, beside a taller one.
    foot: { marginTop: 'auto', paddingTop: spacing.sm },
    chip: {
      paddingHorizontal: 12,
      paddingVertical: spacing.xs,
      borderRadius: radius.full,
      backgroundColor: colors.primaryTint,
    },

    pricing: {
      ...card,
      ...cardShadow,
      width: '100%',
      maxWidth: 640,
      padding: wide ? 40 : spacing.lg,
      gap: spacing.md,
    },
    pricingTitle: {
      fontSize: wide ? 40 : size.xxl,
      lineHeight: wide ? 48 : 40,
      fontWeight: black,
      letterSpacing: -1,
    },
    pricingLine: { flexDirection: 'row', gap: 12 },
    pricingText: { flex: 1 },

    questions: { width: '100%', maxWidth: 720, gap: 12 },
    question: {
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.background,
    },
    questionOpen: { borderColor: colors.primaryTintBorder },
    questionRow: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      minHeight: minTouchTarget,
      padding: spacing.md,
    },
    questionText: { flex: 1 },
    answer: { paddingHorizontal: spacing.md, paddingBottom: spacing.md },

    band: { gap: spacing.xl },

    footer: {
      alignItems: 'center',
      paddingVertical: wide ? spacing.xxl : spacing.xl,
      backgroundColor: colors.background,
      borderTopWidth: 1,
      borderTopColor: colors.border,
    },
    footerContent: {
      width: '100%',
      maxWidth: landingHeaderMaxWidth,
      paddingHorizontal: gutter,
      gap: spacing.xl,
    },
    footerColumns: { flexDirection: wide ? 'row' : 'column', gap: spacing.xl },
    footerBrand: { ...(wide && { flex: 1.4 }), gap: spacing.sm },
    footerColumn: wide ? { flex: 1 } : {},
    footerTagline: { maxWidth: 280 },
    footerLink: {
      minHeight: minTouchTarget - spacing.sm,
      justifyContent: 'center',
      alignSelf: 'flex-start',
    },
  });
}
