/*
 * Puts a grip, an optional header and the content into a `Layer` placed at the bottom. Visibility
 * and closing stay with the caller: `visible` and `onClose` go to the `Layer` and also to the drag
 * hook, whose offset moves the panel.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from './IconButton';
import { Layer, type LayerProps } from './Layer';
import { useSheetDrag } from './parts/sheet-drag';
import { Txt } from './Txt';
import { useColors } from './theme';
import { minTouchTarget, radius, spacing, webContentMaxWidth } from './tokens';

export interface BottomSheetProps extends LayerProps {
  /**
   * Also names the sheet unless `label` is given. Without a title there is no header, and so no
   * close button.
   */
  title?: string;
  /** False for content that scrolls itself, such as a list. */
  scrollable?: boolean;
  /** The most of the screen's height that it takes. */
  maxHeight?: `${number}%`;
}

/** Choices, filters and short forms over a screen. Holds an `ActionList`, fields or a list. */
export function BottomSheet({
  title,
  label = title,
  scrollable = true,
  maxHeight = '90%',
  children,
  ...layer
}: BottomSheetProps) {
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('common');
  const colors = useColors();
  // The handlers sit on the grip and header alone, which keeps a drag on the content free for
  // scrolling.
  const drag = useSheetDrag(layer.visible, layer.onClose);
  // Applied inside the scrolling content, so that the last row can be scrolled clear of the
  // system's bottom inset while the content still runs to the edge of the sheet.
  const bottom = { paddingBottom: insets.bottom + spacing.md };
  return (
    <Layer
      {...layer}
      label={label}
      placement="bottom"
      offset={drag.offset}
      panelStyle={[styles.sheet, { maxHeight }]}
    >
      <View {...drag.handlers}>
        <View style={[styles.grip, { backgroundColor: colors.border }]} />
        {title && (
          <View style={styles.header}>
            <Txt heading={2} weight="semibold" size="lg" style={styles.title}>
              {title}
            </Txt>
            <IconButton
              icon="close"
              label={t('close')}
              color="textSecondary"
              onPress={layer.onClose}
            />
          </View>
        )}
      </View>
      {scrollable ? (
        <ScrollView
          style={styles.scroll}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, bottom]}
        >
          {children}
        </ScrollView>
      ) : (
        <View style={[styles.fill, bottom]}>{children}</View>
      )}
    </Layer>
  );
}

/**
 * `scroll` does not grow, so a short sheet is only as high as its content; it may shrink, so long
 * content stays within `maxHeight` and scrolls. `fill` shrinks for the same reason, which gives a
 * list inside it a bounded height.
 */
const styles = StyleSheet.create({
  sheet: { maxWidth: webContentMaxWidth },
  grip: {
    width: 36,
    height: 4,
    marginTop: spacing.sm,
    marginBottom: 12,
    alignSelf: 'center',
    borderRadius: radius.full,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: minTouchTarget,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
    paddingBottom: spacing.xs,
  },
  title: { flex: 1 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: spacing.md, gap: spacing.md },
  fill: { flexShrink: 1 },
});
