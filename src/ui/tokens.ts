import type { TextStyle } from 'react-native';

export const spacing = { xs: 4, sm: 8, md: 16, lg: 24, xl: 32, xxl: 48 } as const;

export const radius = { sm: 4, md: 8, lg: 16, xl: 24, full: 9999 } as const;

export const iconSize = { sm: 16, md: 20, lg: 24, xl: 28, badge: 18 } as const;

export const typography = {
  fontFamily: { regular: 'System', medium: 'System', bold: 'System' },
  size: { xs: 12, sm: 14, md: 16, lg: 20, xl: 24, xxl: 32 },
} as const;

export const minTouchTarget = 44;
export const hitSlop = { top: 8, bottom: 8, left: 8, right: 8 } as const;

/** The widest content column; wider windows centre it. */
export const webContentMaxWidth = 700;
/** The window width from which a screen counts as wide. */
export const wideScreenBreakpoint = 768;

export const cardShadow = { boxShadow: '0px 2px 10px rgba(0, 0, 0, 0.08)', elevation: 2 } as const;

export const googleBrand = {
  blue: '#4285F4',
  green: '#34A853',
  yellow: '#FBBC05',
  red: '#EA4335',
  buttonBackground: '#FFFFFF',
  buttonBorder: '#DADCE0',
  buttonText: '#1F1F1F',
} as const;

/** Backgrounds of avatars without a picture. A seed picks by index, so the order must not change. */
export const avatarPalette = [
  '#C8447A',
  '#1D5FA8',
  '#1E7E4B',
  '#0B7285',
  '#6A4C93',
  '#A56300',
  '#495057',
  '#C0261E',
] as const;

/** Milliseconds: a press or a fade, and a sheet coming in. */
export const motion = { fast: 120, normal: 220 } as const;

/** The font weights by name. */
export const weight = {
  regular: '400',
  medium: '500',
  semibold: '600',
  bold: '700',
} as const satisfies Record<string, TextStyle['fontWeight']>;

export const landingWideBreakpoint = 860;
export const landingMaxWidth = 1100;
export const landingHeaderMaxWidth = 1280;
export const landingHeroTextMaxWidth = 860;
export const landingHeroTitleSize = 64;
export const landingHeroTitleSizeNarrow = 38;
export const landingSectionTitleSize = 44;
export const landingSectionTitleSizeNarrow = 28;
export const landingSectionPaddingY = 56;
export const landingSectionPaddingYNarrow = 36;
export const landingHeroFontFamily = "'Roboto', 'Segoe UI', sans-serif";
export const landingHeadingFontFamily = "'Playfair Display', Georgia, serif";
export const landingBrandTileWidth = 240;
export const landingBrandTileWidthNarrow = 170;
/** Points per second. */
export const landingMarqueeSpeed = 40;
export const landingMarqueeMaxWidth = 2560;
export const landingIconBox = 52;
export const landingButtonHeight = 56;
