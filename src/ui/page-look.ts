import type { ColorPalette } from './theme';

/** Only a browser's page has a look of its own around and behind the app. */
export function usePageLook(_colors: ColorPalette) {}
