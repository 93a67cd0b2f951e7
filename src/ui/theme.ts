import { useColorScheme } from 'react-native';
import { useThemeStore } from '#/core/theme-preference';
import { type ColorPalette, darkColors, darkInk, lightColors, lightInk } from './palette';

export { type ColorPalette, type ColorRole, darkColors, lightColors } from './palette';

/** The palette in use: always `lightColors` or `darkColors` itself, so callers may compare. */
export function useColors(): ColorPalette {
  const preference = useThemeStore((state) => state.preference);
  const device = useColorScheme();
  const theme = preference === 'system' ? device : preference;
  return theme === 'dark' ? darkColors : lightColors;
}

/** The same palette for text, which is read on tints of its own colour, too. */
export const useInk = () => (useColors() === darkColors ? darkInk : lightInk);
