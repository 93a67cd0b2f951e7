import { Asset } from 'expo-asset';
import { useEffect, useState } from 'react';

// The start page has a small font of its own; the other icons come with the first screen that is opened.
export const ICON_FONT = 'icons-start, icons';

async function loadFont(name: string, file: number): Promise<void> {
  if (typeof FontFace === 'undefined') return;
  const font = await new FontFace(name, `url(${Asset.fromModule(file).uri})`).load();
  (document.fonts as unknown as Set<FontFace>).add(font);
}

// A missing font costs the icons, not the app.
const startIcons = loadFont('icons-start', require('../../assets/fonts/icons-start.woff2')).catch(
  () => undefined,
);

let allIcons: Promise<void> | undefined;

/** Loads the icons of every screen; never fails. */
export function loadAllIcons(): Promise<void> {
  allIcons ??= loadFont('icons', require('../../assets/fonts/icons.woff2')).catch(() => {
    // The next screen that is opened tries again.
    allIcons = undefined;
  });
  return allIcons;
}

/** Loads the icons of the start page; true when there is nothing more to wait for. */
export function useIconFont(): boolean {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    void startIcons.then(() => setReady(true));
  }, []);
  return isReady;
}
