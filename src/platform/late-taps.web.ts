const DOUBLE_TAP_MS = 400;

let shownAt = 0;
let isDown = false;
/** The finger was on the screen already as something opened under it. */
let isHeld = false;

function dropLateTap(event: MouseEvent) {
  const isSecondTap = event.detail > 1 && event.timeStamp < shownAt + DOUBLE_TAP_MS;
  const isRelease = isHeld;
  isHeld = false;
  if (!isSecondTap && !isRelease && event.timeStamp >= shownAt) return;
  event.stopPropagation();
  event.preventDefault();
}

if (typeof document !== 'undefined') {
  document.addEventListener('click', dropLateTap, true);
  const follow = (down: boolean) => () => {
    isDown = down;
    if (down) isHeld = false;
  };
  document.addEventListener('pointerdown', follow(true), true);
  for (const end of ['pointerup', 'pointercancel']) {
    document.addEventListener(end, follow(false), true);
  }
}

/** Called as a screen or layer opens: taps that were meant for what was there must press nothing on it. */
export function ignoreLateTaps() {
  shownAt = performance.now();
  isHeld = isDown;
}

/** Calls back when the browser's own buttons change the page; returns how to stop. */
export function onBrowserBack(listener: () => void) {
  window.addEventListener('popstate', listener);
  return () => window.removeEventListener('popstate', listener);
}
