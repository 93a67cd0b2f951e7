import { useWindowDimensions } from 'react-native';

const DESKTOP = 1024;
const TABLET = 680;

export const columnsAt = (
  width: number,
  desktopColumns: number,
  tabletColumns = Math.min(2, desktopColumns),
) => (width >= DESKTOP ? desktopColumns : width >= TABLET ? tabletColumns : 1);

/** How many columns this window has room for: one on a phone. */
export function useDashboardColumns(desktopColumns: number, tabletColumns?: number): number {
  return columnsAt(useWindowDimensions().width, desktopColumns, tabletColumns);
}
