import i18n from '#/i18n';

const STYLE_ID = 'dedevav-web-form-controls';

/** Phones' browsers zoom into a field whose text is smaller than 16 pixels. */
export function ensureWebFormControlFontSize(): void {
  if (typeof document === 'undefined' || document.getElementById(STYLE_ID)) return;
  const style = document.createElement('style');
  style.id = STYLE_ID;
  style.textContent =
    'input:not([autocomplete="one-time-code"]), textarea, select { font-size: 16px !important } ' +
    'input, textarea, select { outline: none !important; }';
  document.head.append(style);
}

ensureWebFormControlFontSize();

/**
 * A stack takes the screens below the top one out of the layout. Their lists would then measure
 * rows without a height, load all that there is to fill them, and come back at another place.
 */
function keepCoveredScreensLaidOut(): void {
  if (typeof document === 'undefined') return;
  const style = document.createElement('style');
  style.textContent =
    '[aria-hidden="true"][style*="display: none"] { display: flex !important; visibility: hidden }';
  document.head.append(style);
}

keepCoveredScreensLaidOut();

// Screen readers pick their voice by the page's language.
const tellLanguage = (language: string) => {
  if (typeof document !== 'undefined') document.documentElement.lang = language;
};
tellLanguage(i18n.language);
i18n.on('languageChanged', tellLanguage);
