import { useWindowDimensions } from 'react-native';
import { spacing, webContentMaxWidth, wideScreenBreakpoint } from '#/ui/tokens';

/** How many product tiles stand side by side in the content column, and how wide each is. */
export function useTileGrid() {
  const { width } = useWindowDimensions();
  const columns = width >= wideScreenBreakpoint ? 3 : 2;
  const room = Math.min(width, webContentMaxWidth) - 2 * spacing.md - (columns - 1) * spacing.sm;
  return { columns, tile: Math.floor(room / columns) };
}

/** The rows of a list that shows its items side by side. */
export const inRows = <T>(items: T[], columns: number): T[][] =>
  Array.from({ length: Math.ceil(items.length / columns) }, (_, row) =>
    items.slice(row * columns, (row + 1) * columns),
  );
