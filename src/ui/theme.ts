import { useColorScheme } from 'react-native';
import { useThemeStore } from '#/core/theme-preference';
import { type ColorPalette, darkColors, lightColors } from './palette';

export { type ColorPalette, type ColorRole, darkColors, lightColors } from './palette';

/** The palette in use: always `lightColors` or `darkColors` itself, so callers may compare. */
export function useColors(): ColorPalette {
  const preference = useThemeStore((state) => state.preference);
  const device = useColorScheme();
  const theme = preference === 'system' ? device : preference;
  return theme === 'dark' ? darkColors : lightColors;
}
