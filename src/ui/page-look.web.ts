import { useEffect } from 'react';
import { type ColorPalette, darkColors } from './theme';

// Shows the keyboard's user where they are, and nobody else. A layer takes the focus itself as it
// opens, which is no place to mark; a text field marks its own border. Lists refresh when pulled
// down; the browser's own answer would load the app anew.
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
