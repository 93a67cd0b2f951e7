import { useWindowDimensions } from 'react-native';
import { spacing, webContentMaxWidth, wideScreenBreakpoint } from '#/ui/tokens';

/** How many product tiles stand side by side in the content column, and how wide each is. */
export function useTileGrid() {
  const { width } = useWindowDimensions();
  const columns = width >= wideScreenBreakpoint ? 3 : 2;
  const room = Math.min(width, webContentMaxWidth) - 2 * spacing.md - (columns - 1) * spacing.sm;
  return { columns, tile: Math.floor(room / columns) };
}
