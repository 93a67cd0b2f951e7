// Each open layer has a history entry of its own above its page's entry, with the same address and
// the same router id, so that going back takes away the layer and not the page.
//
// An entry can only be removed by going back, which the browser does a moment later. What the
// router writes meanwhile (a sheet's button often closes the sheet and opens a page) has to wait,
// or it would be undone. So have the layers that open while the router itself goes back.

import { UIManager } from 'react-native';
import { motion } from '../tokens';

type HistoryState = { id?: string; layers?: number } | null;

const state = () => window.history.state as HistoryState;
const depth = () => state()?.layers ?? 0;

let native: Pick<History, 'pushState' | 'replaceState' | 'go'>;
let open = 0;
let closeTop = () => {};
let page: string | undefined;
let travel: ReturnType<typeof setTimeout> | undefined;
let settling = false;
const waiting: (() => void)[] = [];

function whenSettled(call: () => void) {
  if (settling || travel) waiting.push(call);
  else call();
}

function go(delta: number) {
  // Browsers fire no event when there is nothing to go back to.
  travel = setTimeout(arrived, 500);
  native.go(delta);
}

function arrived() {
  clearTimeout(travel);
  travel = undefined;
  settle();
}

function settle() {
  if (travel) return;
  const surplus = depth() - open;
  if (surplus > 0) {
    settling = true;
    go(-surplus);
    return;
  }
  settling = false;
  while (waiting.length > 0) {
    waiting.shift()?.();
    if (travel) return;
  }
  for (let layer = depth() + 1; layer <= open; layer++) {
    native.pushState({ ...state(), layers: layer }, '');
  }
  if (open === 0) setTimeout(restoreFocus, 2 * motion.fast);
}

function onPopState(event: PopStateEvent) {
  const samePage = state()?.id === page;
  page = state()?.id;
  // Moves between a page and its layers are not passed on to the router.
  if (samePage) event.stopImmediatePropagation();
  // Nobody has pressed "back".
  if (travel) return arrived();
  if (depth() < open) closeTop();
  // Later, as a layer may refuse to close, and its entry is then put back.
  setTimeout(settle, 50);
}

// A dialog gives the focus back to what had it before; where one dialog opened another, that is
// gone, and the focus belongs to what was last used on the screen itself.
let lastUsed: HTMLElement | null = null;

// It must not scroll there: a list may have put another row into that element meanwhile, far away.
(UIManager as unknown as { focus: (element: HTMLElement) => void }).focus = (element) => {
  if (element.tabIndex < 0) element.tabIndex = -1;
  element.focus({ preventScroll: true });
};

function rememberFocus({ target }: FocusEvent) {
  const screen = document.getElementById('root');
  if (target instanceof HTMLElement && screen?.contains(target)) lastUsed = target;
}

function restoreFocus() {
  if (open === 0 && document.activeElement === document.body)
    lastUsed?.focus({ preventScroll: true });
}

function watchHistory({ history }: Window) {
  native = {
    pushState: history.pushState.bind(history),
    replaceState: history.replaceState.bind(history),
    go: history.go.bind(history),
  };
  page = state()?.id;
  history.pushState = (data, title, url) =>
    whenSettled(() => {
      native.pushState(data, title, url);
      page = state()?.id;
    });
  history.replaceState = (data, title, url) =>
    whenSettled(() => {
      const layers = data?.id === page ? depth() : 0;
      native.replaceState(layers ? { ...data, layers } : data, title, url);
      page = state()?.id;
    });
  // A layer that opened already, as the screen below came back, has its entry in the way.
  history.go = (delta = 0) => whenSettled(() => go(delta < 0 ? delta - depth() : delta));
  window.addEventListener('popstate', onPopState);
  document.addEventListener('focusin', rememberFocus);
}

// Runs when the app is loaded, so that this listener is called before the router's.
if (typeof window !== 'undefined') watchHistory(window);

/** Keeps one history entry per open layer; the browser's back then calls `close`. */
export function setLayerCount(count: number, close: () => void) {
  open = count;
  closeTop = close;
  // One layer often opens as another closes: only the difference counts.
  if (depth() > open) {
    settling = true;
    queueMicrotask(settle);
  } else {
    // The router writes the screen on which the layer opens a moment after it is drawn.
    setTimeout(settle);
  }
}
