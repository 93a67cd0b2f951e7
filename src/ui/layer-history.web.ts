// Each open layer has a history entry of its own above its page's entry, with the same address and
// the same router id, so that going back takes away the layer and not the page.
//
// An entry can only be removed by going back, which the browser does a moment later. What the
// router writes meanwhile (a sheet's button often closes the sheet and opens a page) has to wait,
// or it would be undone.

type HistoryState = { id?: string; layers?: number } | null;

const { pushState, replaceState, go } = window.history;
const state = () => window.history.state as HistoryState;
const depth = () => state()?.layers ?? 0;

let open = 0;
let closeTop = () => {};
let page = state()?.id;
let removal: ReturnType<typeof setTimeout> | undefined;
let settling = false;
let waiting: (() => void)[] = [];

function whenSettled(call: () => void) {
  if (settling) waiting.push(call);
  else call();
}

function settle() {
  if (removal) return;
  const surplus = depth() - open;
  if (surplus > 0) {
    settling = true;
    // The browser says nothing when it cannot go back.
    removal = setTimeout(removed, 500);
    go.call(window.history, -surplus);
    return;
  }
  for (let layer = depth() + 1; layer <= open; layer++) {
    pushState.call(window.history, { ...state(), layers: layer }, '');
  }
  settling = false;
  const calls = waiting;
  waiting = [];
  for (const call of calls) call();
}

function removed() {
  clearTimeout(removal);
  removal = undefined;
  settle();
}

function onPopState(event: PopStateEvent) {
  const samePage = state()?.id === page;
  page = state()?.id;
  // The router need not hear of a move between a page and its layers.
  if (samePage) event.stopImmediatePropagation();
  if (removal) return removed();
  if (depth() < open) closeTop();
  // Later, as a layer may refuse to close, and its entry is then put back.
  setTimeout(settle, 50);
}

function watchHistory() {
  window.addEventListener('popstate', onPopState, true);
  window.history.pushState = (data, title, url) =>
    whenSettled(() => {
      pushState.call(window.history, data, title, url);
      page = state()?.id;
    });
  window.history.replaceState = (data, title, url) =>
    whenSettled(() => {
      const layers = data?.id === page ? depth() : 0;
      replaceState.call(window.history, layers ? { ...data, layers } : data, title, url);
      page = state()?.id;
    });
  window.history.go = (delta) => whenSettled(() => go.call(window.history, delta));
}

let watching = false;

/** Keeps one history entry per open layer; the browser's back then calls `close`. */
export function setLayerCount(count: number, close: () => void) {
  if (!watching) {
    watching = true;
    page = state()?.id;
    watchHistory();
  }
  open = count;
  closeTop = close;
  if (depth() > open) settling = true;
  // One layer often opens as another closes: only the difference counts.
  queueMicrotask(settle);
}
