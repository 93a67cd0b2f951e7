import type { ColorPalette } from '../theme';

/** Only browsers draw anything around and behind the app. */
export function usePageLook(_colors: ColorPalette) {}
