export const lightColors = {
  background: '#FFFFFF',
  surface: '#fafaff',
  textPrimary: '#1A1A1A',
  textSecondary: '#5C5C5C',
  border: '#E3E0DC',
  primary: '#C8447A',
  primaryContrast: '#FFFFFF',
  success: '#1E7E4B',
  warning: '#B76E00',
  danger: '#C0261E',
  info: '#1D5FA8',
  overlay: 'rgba(0, 0, 0, 0.4)',
  viewerBackground: '#000000',
  captureFlash: '#FFFFFF',
  qrBackground: '#FFFFFF',
  bubbleQuoteOverlay: 'rgba(0, 0, 0, 0.12)',
  teal: '#0B7285',
  violet: '#6A4C93',
  slate: '#495057',
  brown: '#8B5A2B',
  primaryTint: 'rgba(200, 68, 122, 0.08)',
  primaryTintBorder: 'rgba(200, 68, 122, 0.28)',
  spotlightOverlay: 'rgba(0, 0, 0, 0.72)',
};

export type ColorPalette = Readonly<typeof lightColors>;
export type ColorRole = keyof ColorPalette;

export const darkColors: ColorPalette = {
  background: '#121212',
  surface: '#1E1E1E',
  textPrimary: '#F2F2F2',
  textSecondary: '#B3B3B3',
  border: '#2E2E2E',
  primary: '#F07EAA',
  primaryContrast: '#1A1A1A',
  success: '#4FBF80',
  warning: '#E0A030',
  danger: '#E5645C',
  info: '#5B9BD8',
  overlay: 'rgba(0, 0, 0, 0.6)',
  viewerBackground: '#000000',
  captureFlash: '#FFFFFF',
  qrBackground: '#FFFFFF',
  bubbleQuoteOverlay: 'rgba(0, 0, 0, 0.25)',
  teal: '#4FB8C7',
  violet: '#A98FD1',
  slate: '#9AA5B1',
  brown: '#C99B5E',
  primaryTint: 'rgba(240, 126, 170, 0.12)',
  primaryTintBorder: 'rgba(240, 126, 170, 0.35)',
  spotlightOverlay: 'rgba(0, 0, 0, 0.78)',
};

// Coloured text is a shade deeper than surfaces and icons in that colour: it is also read on their tints.
export const lightInk: ColorPalette = {
  ...lightColors,
  primary: '#B5386A',
  success: '#1B7245',
  warning: '#965A00',
  danger: '#B5231C',
};
export const darkInk: ColorPalette = { ...darkColors, danger: '#EC7A73' };

/** Behind text and icons over a picture: dark enough to read them, whatever the picture. */
export const shade = 'rgba(0, 0, 0, 0.55)';
/** The text colour on dark overlays and in the photo viewer, in both palettes. */
export const onDark = '#FFFFFF';
