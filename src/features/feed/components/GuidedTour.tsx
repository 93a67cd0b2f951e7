/*
 * Shows a tour in a modal: for each step it finds the control on the screen, dims all but a circle
 * around it and places a bubble with an arrow. Finding takes time, so a step goes from unknown to
 * measured, or to not found, and the drawing follows those three states. The bubble's own height
 * feeds back into the layout, which is why it is first drawn transparent. The tour ends through
 * `onFinish`, and the caller must then set `visible` to false.
 */
import { type RefObject, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Modal, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Button } from '#/ui/Button';
import { layerModal, useCloseOnBrowserBack } from '#/ui/layers';
import { useReducedMotion } from '#/ui/motion';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { bubbleWidth, layOutTour, type Rect } from '../tour-layout';

/**
 * `key` must differ between steps, since it tells the measurement of one step from that of
 * another.
 */
interface TourStep {
  key: string;
  /** The control that the step is about. */
  target: RefObject<View | null>;
  title: string;
  body: string;
  highlight?: string;
}

interface GuidedTourProps {
  steps: readonly TourStep[];
  /** Called with whether the person saw all steps. The caller hides the tour. */
  onFinish: (completed: boolean) => void;
}

/** Explains a few controls of a screen, one after the other, and dims everything else. */
export function GuidedTour({ visible, ...tour }: GuidedTourProps & { visible: boolean }) {
  const still = useReducedMotion();
  // Going back counts as leaving early. The hook stands before the early return because hooks must
  // run in the same order on each render.
  useCloseOnBrowserBack(visible, () => tour.onFinish(false));
  if (!visible || tour.steps.length === 0) return null;
  return (
    <Modal
      {...layerModal}
      animationType={still ? 'none' : 'fade'}
      aria-label={tour.steps[0]!.title}
    >
      <Steps {...tour} />
    </Modal>
  );
}

/** Where a view stands in the window; none while it is not shown. */
function measure(view: View | null): Promise<Rect | null> {
  // A view of zero width and zero height counts as not shown. One side above zero is enough to
  // count as a place.
  return new Promise((resolve) => {
    if (!view) return resolve(null);
    view.measureInWindow((x, y, width, height) =>
      resolve(width || height ? { x, y, width, height } : null),
    );
  });
}

/**
 * Milliseconds to wait before each attempt. The second starts about 360 ms in, and only if the
 * first found nothing, for a control that is laid out late.
 */
const MEASURE_DELAYS = [60, 300];

/** The place of a step's control; `null` when it has none, `undefined` until that is known. */
function useTargetPlace(overlay: RefObject<View | null>, { key, target }: TourStep) {
  const { width, height } = useWindowDimensions();
  // Names what is being measured. Turning the window from 400 by 800 to 800 by 400 changes `scan
  // 400 800` into `scan 800 400`, which starts a new search and makes the old place invalid at
  // once.
  const question = `${key} ${width} ${height}`;
  const [found, setFound] = useState<{ question: string; place: Rect | null }>();
  useEffect(() => {
    let isOver = false;
    const search = async () => {
      let place: Rect | null = null;
      for (const delay of MEASURE_DELAYS) {
        await new Promise((resolve) => setTimeout(resolve, delay));
        const [origin, rect] = await Promise.all([
          measure(overlay.current),
          measure(target.current),
        ]);
        // The step or the window may have changed during the waits. Without this check, a late
        // answer could overwrite that of the newer search.
        if (isOver) return;
        // Both are measured in the window, but the light is drawn inside the overlay. A control at
        // x 120 in an overlay that starts at 20 belongs at 100.
        place = rect && { ...rect, x: rect.x - (origin?.x ?? 0), y: rect.y - (origin?.y ?? 0) };
        if (place) break;
      }
      setFound({ question, place });
    };
    void search();
    return () => {
      isOver = true;
    };
  }, [question, target, overlay]);
  // An answer to an earlier question is treated as not known yet, so the light does not linger on
  // the former control.
  return found?.question === question ? found.place : undefined;
}

function Steps({ steps, onFinish }: GuidedTourProps) {
  const colors = useColors();
  const { t } = useTranslation('common');
  const screen = useWindowDimensions();
  const overlay = useRef<View>(null);
  const [index, setIndex] = useState(0);
  const [bubbleHeight, setBubbleHeight] = useState(0);
  // `index` starts at 0 and grows only while the step is not the last, so it stays in range as
  // long as `steps` does not shrink.
  const step = steps[index]!;
  const place = useTargetPlace(overlay, step);
  // Empty both while the place is unknown and when there is none; the veil then dims the whole
  // overlay. The bubble tells the two apart: it waits while the place is unknown, and stands in
  // the centre when there is none.
  const layout = place && layOutTour(place, screen, bubbleHeight);
  const isLast = index === steps.length - 1;
  const veil = { backgroundColor: colors.spotlightOverlay };

  // `collapsable={false}` keeps Android from flattening this view away, which would leave nothing
  // to measure as the origin.
  return (
    <View ref={overlay} collapsable={false} style={[styles.overlay, !layout && veil]}>
      {layout && (
        <View style={styles.veil}>
          <Light {...layout.light} />
        </View>
      )}
      {place !== undefined && (
        <View
          aria-live="polite"
          onLayout={({ nativeEvent }) => setBubbleHeight(nativeEvent.layout.height)}
          style={[
            styles.bubble,
            { backgroundColor: colors.surface },
            layout ? [styles.placed, layout.bubble] : { width: bubbleWidth(screen) },
            // Its place depends on its height.
            bubbleHeight === 0 && styles.unmeasured,
          ]}
        >
          {layout && (
            <View style={[styles.arrow, { backgroundColor: colors.surface }, layout.arrow]} />
          )}
          <Txt heading={2} size="lg" weight="bold">
            {step.title}
          </Txt>
          <Txt color="textSecondary">{step.body}</Txt>
          {step.highlight && (
            <Txt size="sm" weight="bold" color="primary">
              {step.highlight}
            </Txt>
          )}
          <View style={styles.footer}>
            <View style={styles.side}>
              {!isLast && (
                <Button
                  kind="ghost"
                  compact
                  title={t('guidedTour.skip')}
                  onPress={() => onFinish(false)}
                />
              )}
            </View>
            <Txt size="sm" color="textSecondary">
              {t('guidedTour.progress', { current: index + 1, total: steps.length })}
            </Txt>
            <View style={[styles.side, styles.end]}>
              <Button
                compact
                title={t(isLast ? 'guidedTour.done' : 'guidedTour.next')}
                onPress={() => (isLast ? onFinish(true) : setIndex(index + 1))}
              />
            </View>
          </View>
        </View>
      )}
    </View>
  );
}

/** Dims everything but a circle. It is a ring whose border is wider than the screen. */
function Light({ cx, cy, radius: r }: { cx: number; cy: number; radius: number }) {
  // On a screen of 400 by 800 with a radius of 30, the border is 1600 and the size 3260. The outer
  // edge starts 1630 before the centre, and 1630 less the border leaves a clear circle of 30.
  // Twice the longer side exceeds the diagonal, so the corners are dark wherever in the window the
  // circle stands.
  const colors = useColors();
  const { width, height } = useWindowDimensions();
  const border = 2 * Math.max(width, height);
  const size = 2 * (r + border);
  return (
    <View
      style={{
        position: 'absolute',
        pointerEvents: 'none',
        left: cx - r - border,
        top: cy - r - border,
        width: size,
        height: size,
        borderRadius: size / 2,
        borderWidth: border,
        borderColor: colors.spotlightOverlay,
      }}
    />
  );
}

/**
 * `side` gives both ends of the footer the same width, so the progress stays centred when the last
 * step has no skip button. The arrow is a turned square, of which a corner sticks out of the
 * bubble.
 */
const styles = StyleSheet.create({
  // Clips nothing itself: browsers scroll what is clipped when a button in it gets the focus.
  overlay: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  veil: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  bubble: { padding: spacing.md, gap: spacing.sm, borderRadius: radius.lg },
  placed: { position: 'absolute' },
  unmeasured: { opacity: 0 },
  arrow: { position: 'absolute', transform: [{ rotate: '45deg' }] },
  footer: { flexDirection: 'row', alignItems: 'center', marginTop: spacing.xs },
  side: { flex: 1, flexDirection: 'row' },
  end: { justifyContent: 'flex-end' },
});
