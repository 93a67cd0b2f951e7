/*
 * Keeps arrow buttons over a horizontal `ScrollView` in step with how far it can still move.
 * Scroll, content-size and layout events each put one number into a shared ref. From the three
 * numbers come the two flags that show or hide the arrows, and a press reads the same ref to work
 * out its target offset. `useHorizontalRail` binds this to a real `ScrollView` and splits the
 * result between the rail and its overlay.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollView,
  StyleSheet,
} from 'react-native';
import { IconButton } from './IconButton';
import { railEnds, railStep } from './parts/rail-steps';
import { useIsWideWebPointer } from './parts/wide-pointer';
import { useColors } from './theme';
import { cardShadow, iconSize, minTouchTarget, radius, spacing } from './tokens';

export { useIsWideWebPointer } from './parts/wide-pointer';

/** Follows a rail and scrolls it for `RailArrowOverlay`; `useHorizontalRail` wires both up. */
export function useHorizontalRailArrows(scrollTo: (offset: number) => void, breakpoint?: number) {
  const isWideWeb = useIsWideWebPointer(breakpoint);
  const [ends, setEnds] = useState({ canScrollLeft: false, canScrollRight: false });
  // A ref, because scroll events come many times a second and no render needs these numbers. A
  // press also reads the latest values here, whichever render made its handler.
  const rail = useRef({ offset: 0, contentWidth: 0, visibleWidth: 0 });

  const measure = (change: Partial<typeof rail.current>) => {
    // Each event knows only one of the three numbers, so it is merged into the others. Until the
    // first layout the missing widths count as 0.
    Object.assign(rail.current, change);
    const next = railEnds(rail.current);
    // Returning the same object lets React skip the render, so a scroll that changes neither flag
    // costs none.
    setEnds((shown) =>
      shown.canScrollLeft === next.canScrollLeft && shown.canScrollRight === next.canScrollRight
        ? shown
        : next,
    );
  };

  return {
    isWideWeb,
    ...ends,
    onScroll: (event: NativeSyntheticEvent<NativeScrollEvent>) =>
      measure({ offset: event.nativeEvent.contentOffset.x }),
    onContentSizeChange: (width: number) => measure({ contentWidth: width }),
    onLayout: (event: LayoutChangeEvent) =>
      measure({ visibleWidth: event.nativeEvent.layout.width }),
    // Clamped at the start: from offset 100 with a step of 300 it goes to 0, not -200.
    scrollLeft: () => scrollTo(Math.max(0, rail.current.offset - railStep(rail.current))),
    scrollRight: () => scrollTo(rail.current.offset + railStep(rail.current)),
  };
}

/** `railProps` for a `ScrollView`, and `arrows` for the `RailArrowOverlay` after it. */
export function useHorizontalRail(breakpoint?: number) {
  const ref = useRef<ScrollView>(null);
  const rail = useHorizontalRailArrows(
    (x) => ref.current?.scrollTo({ x, animated: true }),
    breakpoint,
  );
  // Spread `railProps` whole: without `onLayout` or `onContentSizeChange` a width would stay 0 and
  // the flags would be wrong.
  return {
    railProps: {
      ref,
      horizontal: true,
      showsHorizontalScrollIndicator: false,
      scrollEventThrottle: 16,
      onScroll: rail.onScroll,
      onContentSizeChange: rail.onContentSizeChange,
      onLayout: rail.onLayout,
    },
    arrows: {
      visible: rail.isWideWeb,
      canLeft: rail.canScrollLeft,
      canRight: rail.canScrollRight,
      onLeft: rail.scrollLeft,
      onRight: rail.scrollRight,
    },
  };
}

/** The round arrows over a rail's two ends. Stands in the rail's container, after the rail. */
export function RailArrowOverlay({
  visible,
  canLeft,
  canRight,
  onLeft,
  onRight,
  previousLabel,
  nextLabel,
}: {
  visible: boolean;
  canLeft: boolean;
  canRight: boolean;
  onLeft: () => void;
  onRight: () => void;
  previousLabel?: string;
  nextLabel?: string;
}) {
  const colors = useColors();
  const { t } = useTranslation('common');
  // Stays below the hooks, which must run in the same order on each render.
  if (!visible) return null;
  const look = [styles.arrow, { borderColor: colors.border, backgroundColor: colors.surface }];
  return (
    <>
      {canLeft && (
        <IconButton
          icon="chevron-back"
          size={iconSize.md}
          label={previousLabel ?? t('scrollLeft')}
          onPress={onLeft}
          style={[look, styles.left]}
        />
      )}
      {canRight && (
        <IconButton
          icon="chevron-forward"
          size={iconSize.md}
          label={nextLabel ?? t('scrollRight')}
          onPress={onRight}
          style={[look, styles.right]}
        />
      )}
    </>
  );
}

/**
 * `top: '50%'` puts the arrow's upper edge at the middle, and the negative margin lifts it by half
 * a touch target.
 */
const styles = StyleSheet.create({
  arrow: {
    position: 'absolute',
    top: '50%',
    marginTop: -minTouchTarget / 2,
    borderWidth: 1,
    borderRadius: radius.full,
    ...cardShadow,
  },
  left: { left: spacing.xs },
  right: { right: spacing.xs },
});
