import { type RefObject, useLayoutEffect } from 'react';
import { View, type ViewProps } from 'react-native';

/**
 * A row's place in a recycling list. The list leaves a recycled row where it was in the document,
 * while the Tab key and screen readers follow the document: each row moves as its index changes.
 */
export function ListCell({
  index,
  ref,
  ...view
}: ViewProps & { index: number; ref: RefObject<View | null> }) {
  useLayoutEffect(() => {
    putInOrder(ref.current as unknown as HTMLElement, index);
  }, [index, ref]);
  return <View {...view} ref={ref} />;
}

/** Rows that have not been updated yet keep their old index, so the others are always in order. */
function putInOrder(cell: HTMLElement, index: number) {
  cell.dataset.index = String(index);
  const list = cell.parentElement as HTMLElement;
  const siblings = Array.from(list.children) as HTMLElement[];
  const place = siblings.indexOf(cell);
  const isMisplaced = siblings.some((other, i) => {
    const theirs = Number(other.dataset.index);
    return i < place ? theirs > index : theirs < index;
  });
  if (!isMisplaced) return;

  const focused = document.activeElement as HTMLElement | null;
  const next = siblings.find((other) => Number(other.dataset.index) > index);
  list.insertBefore(cell, next ?? null);
  // An element that is moved in the document loses the focus.
  if (cell.contains(focused)) focused?.focus({ preventScroll: true });
}
