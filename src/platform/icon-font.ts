import { useFonts } from 'expo-font';

export const ICON_FONT = 'icons';

/** Browsers get them apart from those of the start page. */
export const loadAllIcons = async (): Promise<void> => {};

/** Loads the icons; true when there is nothing more to wait for. A missing font costs the icons, not the app. */
export function useIconFont(): boolean {
  const [isLoaded, error] = useFonts({ [ICON_FONT]: require('../../assets/fonts/icons.ttf') });
  return isLoaded || !!error;
}
