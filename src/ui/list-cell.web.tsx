import { type RefObject, useLayoutEffect } from 'react';
import { type LayoutChangeEvent, View, type ViewProps } from 'react-native';

/**
 * A row's place in a recycling list. The list leaves a recycled row where it was in the document,
 * while the Tab key and screen readers follow the document: each row moves as its index changes.
 */
export function ListCell({
  index,
  ref,
  onLayout,
  ...view
}: ViewProps & { index: number; ref: RefObject<View | null> }) {
  useLayoutEffect(() => {
    onResize.set(ref.current as unknown as HTMLElement, onLayout);
  }, [ref, onLayout]);
  useLayoutEffect(() => {
    const cell = ref.current as unknown as HTMLElement;
    sizes.observe(cell);
    return () => sizes.unobserve(cell);
  }, [ref]);
  useLayoutEffect(() => {
    noteIndex(ref.current as unknown as HTMLElement, index);
  }, [index, ref]);
  return <View {...view} ref={ref} />;
}

/**
 * Tells the list how high its rows are. `onLayout` itself would have the browser lay out the whole page
 * once more for each row, and the list needs no places.
 */
const onResize = new WeakMap<Element, ViewProps['onLayout']>();
const sizes = new ResizeObserver((rows) => {
  for (const { target, contentRect } of rows) {
    const layout = { x: 0, y: 0, width: contentRect.width, height: contentRect.height };
    onResize.get(target)?.({ nativeEvent: { layout } } as LayoutChangeEvent);
  }
});

/**
 * Browsers lay out a row anew when it moves in the document, which doubles the work of scrolling: rows wait for a pause.
 */
const PAUSE_MS = 150;
const waiting = new Set<HTMLElement>();
let pause: ReturnType<typeof setTimeout> | undefined;

function noteIndex(cell: HTMLElement, index: number) {
  cell.dataset.index = String(index);
  waiting.add(cell);
  awaitPause();
  document.addEventListener('scroll', awaitPause, { capture: true, passive: true });
  // A button that moves between the finger's coming and going would not be pressed.
  document.addEventListener('pointerdown', putInOrder, { capture: true, once: true });
  // Tab goes to what comes next in the document.
  document.addEventListener('keydown', putInOrder, { capture: true, once: true });
}

function awaitPause() {
  clearTimeout(pause);
  pause = setTimeout(putInOrder, PAUSE_MS);
}

const indexOf = (cell: Element) => Number((cell as HTMLElement).dataset.index);

/** Moves the rows that wait in between the others, which are in order. */
function putInOrder() {
  clearTimeout(pause);
  document.removeEventListener('scroll', awaitPause, { capture: true });
  for (const cell of waiting) {
    const siblings = Array.from(cell.parentElement?.children ?? []);
    const isInOrder = siblings.every(
      (other, i) => i === 0 || indexOf(siblings[i - 1]!) <= indexOf(other),
    );
    if (!isInOrder) {
      const next = siblings.find(
        (other) => !waiting.has(other as HTMLElement) && indexOf(other) > indexOf(cell),
      );
      move(cell, next ?? null);
    }
    waiting.delete(cell);
  }
}

function move(cell: HTMLElement, next: Element | null) {
  const focused = document.activeElement as HTMLElement | null;
  cell.parentElement?.insertBefore(cell, next);
  // An element that is moved in the document loses the focus.
  if (cell.contains(focused)) focused?.focus({ preventScroll: true });
}
