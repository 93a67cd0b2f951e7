import { useEffect } from 'react';
import { type ColorPalette, darkColors } from '../theme';

// The focus ring is only for the keyboard. Layers focus themselves and need none; text fields have
// a coloured border instead. Pulling down refreshes lists: the browser must not reload the page.
const STYLE = `
:focus-visible { outline: 2px solid var(--focus); outline-offset: 2px; }
[tabindex="-1"]:focus-visible, input:focus-visible, textarea:focus-visible { outline: none; }
html { overscroll-behavior-y: none; }
* { -webkit-tap-highlight-color: transparent; }
`;

if (typeof document !== 'undefined') {
  const style = document.createElement('style');
  style.textContent = STYLE;
  document.head.append(style);
}

/** Carries the palette to what the browser draws: behind the app, scroll bars, the focus ring. */
export function usePageLook(colors: ColorPalette) {
  useEffect(() => {
    const page = document.documentElement;
    page.style.backgroundColor = colors.background;
    page.style.colorScheme = colors === darkColors ? 'dark' : 'light';
    page.style.setProperty('--focus', colors.primary);
  }, [colors]);
}
