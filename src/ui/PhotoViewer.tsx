/*
 * Shows photos over the whole window in a modal that pages sideways, with buttons to close and
 * turn, the caller's actions and a mark of the position. The outer component handles opening,
 * closing and the fade, while the inner one holds the current page. That page changes in two ways:
 * an arrow sets it and then scrolls the list, or a swipe moves the list, which reports the page it
 * now shows. Both end in the same state, from which the actions, arrows and dots are drawn.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Animated, FlatList, Modal, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { layerModal, useCloseOnBrowserBack } from './layers';
import { ModeratedImage } from './ModeratedImage';
import { resolveImageUrl } from './media/stored-media';
import { usePresence } from './motion';
import { onDark } from './palette';
import { PhotoActions, type PhotoActionsProps } from './parts/PhotoActions';
import { RoundButton } from './RoundButton';
import { Txt } from './Txt';
import { useColors } from './theme';
import { ToastHost } from './toast';
import { minTouchTarget, radius, spacing } from './tokens';

/**
 * Ids other than null must differ within one list, as they serve as React keys; a null id falls
 * back to its page number, such as `current-0`.
 */
export interface PhotoViewerItem {
  /** The id of the photo in the history; null for the current one. */
  id: string | null;
  url: string;
  moderationAction?: readonly string[];
}

/**
 * Callers also pass what `PhotoActions` takes, except the photo, which the viewer fills in with
 * the page on screen.
 */
export interface PhotoViewerProps extends Omit<PhotoActionsProps, 'photo'> {
  visible: boolean;
  photos: readonly PhotoViewerItem[];
  initialIndex?: number;
  /** As of `CachedImage`. */
  inMemory?: boolean;
}

/** Photos over the whole screen, one at a time. Without the actions it only shows them. */
export function PhotoViewer({ visible, initialIndex = 0, ...pages }: PhotoViewerProps) {
  const colors = useColors();
  const { t } = useTranslation('common');
  const { mounted, progress } = usePresence(visible);
  // Stands before the early return because hooks must run in the same order on each render.
  useCloseOnBrowserBack(visible, pages.onClose);
  // Leaving the tree here also drops the page state, so the next opening starts at `initialIndex`
  // again.
  if (!mounted) return null;
  return (
    <Modal {...layerModal} aria-label={t('photoViewer.imageLabel')}>
      <Animated.View
        style={[styles.fill, { backgroundColor: colors.viewerBackground, opacity: progress }]}
      >
        <Pages key={initialIndex} initialIndex={initialIndex} {...pages} />
        <ToastHost />
      </Animated.View>
    </Modal>
  );
}

/**
 * Keyed by `initialIndex` above, so a new start index mounts it afresh; `useState` alone would
 * ignore the changed value.
 */
function Pages({
  photos,
  initialIndex,
  inMemory,
  onClose,
  ...actions
}: Omit<PhotoViewerProps, 'visible'> & { initialIndex: number }) {
  const { t } = useTranslation('common');
  const { width, height } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const list = useRef<FlatList<PhotoViewerItem>>(null);
  const [seen, setSeen] = useState(initialIndex);
  const last = photos.length - 1;
  // If `photos` shrinks below the seen page, the last one is used: seen 4 with four photos left
  // gives 3. An empty list gives -1 and no photo, which leaves out actions, arrows and dots.
  const index = Math.min(seen, last);
  const photo = photos[index];

  // A ref, so that the scroll effect below can read the page without depending on it; as a
  // dependency, each turn would jump there without animation.
  const shown = useRef(index);
  useEffect(() => {
    shown.current = index;
  }, [index]);
  // Scrolling needs a finished layout, and is needed again when the window's width changes.
  useEffect(() => {
    // Page 2 lies at 800 when the window is 400 wide but at 1200 when it is 600, so an offset kept
    // from before would show the wrong place.
    const frame = requestAnimationFrame(() =>
      list.current?.scrollToOffset({ offset: shown.current * width, animated: false }),
    );
    return () => cancelAnimationFrame(frame);
  }, [width]);

  // `to` is not checked here: the arrows are drawn only where the neighbouring page exists.
  const turn = (to: number) => {
    // At once: a second press may come before the list has moved.
    setSeen(to);
    list.current?.scrollToOffset({ offset: to * width, animated: true });
  };
  const top = insets.top + spacing.sm;
  return (
    <>
      <FlatList
        ref={list}
        horizontal
        pagingEnabled
        data={photos}
        windowSize={3}
        initialNumToRender={1}
        initialScrollIndex={photos.length > 0 ? index : undefined}
        showsHorizontalScrollIndicator={false}
        keyExtractor={(item, page) => item.id ?? `current-${page}`}
        getItemLayout={(_, page) => ({ length: width, offset: width * page, index: page })}
        viewabilityConfig={{ itemVisiblePercentThreshold: 60 }}
        onViewableItemsChanged={({ viewableItems }) => {
          // Pages are as wide as the window, so at most one can be 60% visible. Midway through a
          // swipe there may be none, and the page then stays as it was. The null check lets page 0
          // through.
          const page = viewableItems[0]?.index;
          if (page != null) setSeen(page);
        }}
        renderItem={({ item }) => (
          <ModeratedImage
            uri={resolveImageUrl(item.url)}
            actions={item.moderationAction}
            fullScreen
            inMemory={inMemory}
            resizeMode="contain"
            accessibilityLabel={t('photoViewer.imageLabel')}
            style={{ width, height }}
          />
        )}
      />
      <RoundButton
        icon="close"
        label={t('close')}
        onPress={onClose}
        style={{ top, left: spacing.sm }}
      />
      {photo && <PhotoActions photo={photo} onClose={onClose} top={top} {...actions} />}
      {index > 0 && (
        <RoundButton
          icon="chevron-back"
          label={t('photoViewer.previousLabel')}
          onPress={() => turn(index - 1)}
          style={[styles.middle, { left: spacing.sm }]}
        />
      )}
      {index < last && (
        <RoundButton
          icon="chevron-forward"
          label={t('photoViewer.nextLabel')}
          onPress={() => turn(index + 1)}
          style={[styles.middle, { right: spacing.sm }]}
        />
      )}
      {last > 0 && (
        <View style={[styles.dots, { bottom: insets.bottom + spacing.lg }]}>
          {photos.length * DOT_ROOM > width - 2 * spacing.md ? (
            <Txt size="sm" weight="semibold" style={styles.place}>
              {`${index + 1} / ${photos.length}`}
            </Txt>
          ) : (
            photos.map((item, page) => (
              <View
                key={item.id ?? `current-${page}`}
                style={[styles.dot, page === index && styles.here]}
              />
            ))
          )}
        </View>
      )}
    </>
  );
}

const DOT = 6;
/**
 * What one dot takes together with its gap. Counting it once per photo includes one gap too many,
 * so the dots give way to a text such as `3 / 40` slightly before they would run into the side
 * margins.
 */
const DOT_ROOM = DOT + spacing.sm;

/**
 * `middle` pulls a button up by half its minimum height to centre it. `dots` takes no touches, so
 * a swipe that starts there reaches the list.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  middle: { top: '50%', marginTop: -minTouchTarget / 2 },
  dots: {
    position: 'absolute',
    alignSelf: 'center',
    flexDirection: 'row',
    gap: spacing.sm,
    pointerEvents: 'none',
  },
  dot: {
    width: DOT,
    height: DOT,
    borderRadius: radius.full,
    backgroundColor: onDark,
    opacity: 0.35,
  },
  place: { color: onDark },
  here: { opacity: 1 },
});
