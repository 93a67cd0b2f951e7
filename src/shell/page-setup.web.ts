import i18n from '../i18n';

const STYLE_ID = 'dedevav-web-form-controls';
const FADE = 'linear-gradient(90deg, #000 calc(100% - 24px), transparent)';

/** Phones' browsers zoom into a field whose text is smaller than 16 pixels. */
export function ensureWebFormControlFontSize(): void {
  if (typeof document === 'undefined' || document.getElementById(STYLE_ID)) return;
  const style = document.createElement('style');
  style.id = STYLE_ID;
  style.textContent =
    'input:not([autocomplete="one-time-code"]), textarea, select { font-size: 16px !important } ' +
    'input, textarea, select { outline: none !important; } ' +
    // In a focused field browsers cut a long placeholder off without dots: its end fades instead.
    `input:focus::placeholder { -webkit-mask-image: ${FADE}; mask-image: ${FADE} }`;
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

/**
 * What was pressed is often gone then: an answer takes the place of its buttons. The keyboard and screen readers go
 * on from what it stood in, and not from the top of the page.
 */
function keepPlaceOfFocus(): void {
  if (typeof document === 'undefined') return;
  let path: Element[] = [];
  document.addEventListener('focusin', ({ target }) => {
    path = [];
    for (let at = target as Element | null; at && at !== document.body; at = at.parentElement) {
      path.push(at);
    }
  });
  new MutationObserver(() => {
    if (!path[0] || path[0].isConnected || document.activeElement !== document.body) return;
    const home = path.find((at) => at.isConnected);
    path = [];
    if (!(home instanceof HTMLElement)) return;
    if (!home.hasAttribute('tabindex')) {
      home.tabIndex = -1;
      home.style.outline = 'none';
      const leave = () => {
        home.removeAttribute('tabindex');
        home.style.outline = '';
      };
      home.addEventListener('blur', leave, { once: true });
    }
    home.focus({ preventScroll: true });
  }).observe(document, { childList: true, subtree: true });
}

keepPlaceOfFocus();

// Screen readers pick their voice by the page's language.
const tellLanguage = (language: string) => {
  if (typeof document !== 'undefined') document.documentElement.lang = language;
};
tellLanguage(i18n.language);
i18n.on('languageChanged', tellLanguage);
