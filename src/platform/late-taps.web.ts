const DOUBLE_TAP_MS = 400;

let shownAt = 0;

function dropLateTap(event: MouseEvent) {
  const isSecondTap = event.detail > 1 && event.timeStamp < shownAt + DOUBLE_TAP_MS;
  if (!isSecondTap && event.timeStamp >= shownAt) return;
  event.stopPropagation();
  event.preventDefault();
}

if (typeof document !== 'undefined') document.addEventListener('click', dropLateTap, true);

/** Called as a screen opens: taps that were meant for the one before must press nothing on it. */
export function ignoreLateTaps() {
  shownAt = performance.now();
}

/** Calls back when the browser's own buttons change the page; returns how to stop. */
export function onBrowserBack(listener: () => void) {
  window.addEventListener('popstate', listener);
  return () => window.removeEventListener('popstate', listener);
}
