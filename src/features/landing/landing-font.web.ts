import { Asset } from 'expo-asset';
import { LANDING_ACCENT_FONT } from './landing-styles';

let loading = false;

/** Fetches the accent words' font; the page shows in its fallback until then. */
export function ensureLandingFont(): void {
  if (loading || typeof FontFace === 'undefined') return;
  loading = true;
  const { uri } = Asset.fromModule(require('../../../assets/fonts/landing-accent.woff2'));
  const font = new FontFace(LANDING_ACCENT_FONT, `url(${uri})`, { style: 'italic', weight: '400' });
  font.load().then(
    (loaded) => (document.fonts as unknown as Set<FontFace>).add(loaded),
    () => undefined,
  );
}
