import i18n from '../i18n';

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

/** Pressables take the space bar for buttons alone; people choose and switch with it, too. */
function chooseWithSpace(): void {
  if (typeof document === 'undefined') return;
  document.addEventListener('keydown', (event) => {
    const { target } = event;
    if (event.key !== ' ' || event.repeat || !(target instanceof HTMLElement)) return;
    if (!target.matches('div:is([role=radio], [role=checkbox], [role=switch], [role=tab])')) return;
    // Or the page would scroll.
    event.preventDefault();
    target.click();
  });
}

chooseWithSpace();

// Screen readers pick their voice by the page's language.
const tellLanguage = (language: string) => {
  if (typeof document !== 'undefined') document.documentElement.lang = language;
};
tellLanguage(i18n.language);
i18n.on('languageChanged', tellLanguage);
