import { useWindowDimensions } from 'react-native';

const DESKTOP = 1024;
const TABLET = 680;

export const columnsAt = (
  width: number,
  desktopColumns: number,
  tabletColumns = Math.min(2, desktopColumns),
  phoneColumns = 1,
) => (width >= DESKTOP ? desktopColumns : width >= TABLET ? tabletColumns : phoneColumns);

/** How many columns this window has room for: one on a phone, unless they are narrow. */
export function useDashboardColumns(
  desktopColumns: number,
  tabletColumns?: number,
  phoneColumns?: number,
): number {
  return columnsAt(useWindowDimensions().width, desktopColumns, tabletColumns, phoneColumns);
}
