/*
 * Shows a small menu of post actions next to the button that was pressed. The opener first calls
 * measureAnchor, keeps the point it reports and passes it as `anchor`; PostMenuSheet turns that
 * point into a position inside the window. The inner Menu then switches between the list of
 * actions and the question before a deletion. The actions themselves, the progress and the error
 * belong to the parent and arrive as props.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type GestureResponderEvent, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ActionList } from '#/ui/ActionList';
import { DeleteQuestion } from '#/ui/ConfirmDeleteSheet';
import { Layer } from '#/ui/Layer';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';

const WIDTH = 264;
/** Room for the question before a deletion, the tallest that the menu shows. */
const HEIGHT = 200;

/** The middle of the button that opens the menu, in the window. */
interface MenuAnchor {
  x: number;
  y: number;
}

/** Measures the button, because a press by keyboard has no coordinates. */
export function measureAnchor(event: GestureResponderEvent, use: (anchor: MenuAnchor) => void) {
  // The measurement arrives in a callback, so the anchor is not known when measureAnchor returns.
  // A button at x 300 with a width of 40 gives 320.
  event.currentTarget.measureInWindow((x, y, width, height) =>
    use({ x: x + width / 2, y: y + height / 2 }),
  );
}

interface MenuProps {
  isOwnPost: boolean;
  /**
   * Read, like `error`, just by the deletion question.
   */
  deleting: boolean;
  error: string | null;
  onEdit: () => void;
  onShare: () => void;
  onDelete: () => void;
  onReport: () => void;
}

/** What can be done with a post, beside the button that opened it. */
export function PostMenuSheet({
  visible,
  anchor,
  onClose,
  ...menu
}: MenuProps & { visible: boolean; anchor: MenuAnchor; onClose: () => void }) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('interactions');
  const { width, height } = useWindowDimensions();
  // The largest `top` that still leaves HEIGHT above the bottom inset. In a window 800 high with
  // an inset of 34 it is 566, so a button at y 700 opens the menu at 566.
  const lowest = height - insets.bottom - HEIGHT;
  // The outer `max` comes last on purpose: in a very short window the top edge wins and the menu
  // stays below the inset.
  const top = Math.max(insets.top + spacing.sm, Math.min(anchor.y - spacing.sm, lowest));
  // Distance from the window's right edge, placing the menu's right side spacing.sm beyond the
  // button's middle. The inner `max` keeps a margin on the right, the outer `min` one on the left.
  const right = Math.min(
    Math.max(spacing.sm, width - anchor.x - spacing.sm),
    width - WIDTH - spacing.sm,
  );
  return (
    <Layer
      visible={visible}
      onClose={onClose}
      label={t('postMenu.menuLabel')}
      placement="center"
      panelStyle={[styles.menu, { top, right, borderColor: colors.border }]}
    >
      <Menu {...menu} />
    </Layer>
  );
}

// Mounted with the menu, so that it always opens on its entries.
function Menu({ isOwnPost, deleting, error, onEdit, onShare, onDelete, onReport }: MenuProps) {
  const { t } = useTranslation('interactions');
  const [confirming, setConfirming] = useState(false);
  // Confirming does not leave this branch: the question stays, showing `loading` and then any
  // error, until it is cancelled or the parent closes the menu.
  if (confirming) {
    return (
      <View style={styles.question}>
        <DeleteQuestion
          message={t('postMenu.confirmDelete')}
          loading={deleting}
          error={error}
          onCancel={() => setConfirming(false)}
          onConfirm={onDelete}
        />
      </View>
    );
  }
  const share = {
    icon: 'arrow-redo-outline',
    label: t('share.actionLabel'),
    onPress: onShare,
  } as const;
  return (
    <ActionList
      actions={
        isOwnPost
          ? [
              { icon: 'pencil-outline', label: t('postMenu.edit'), onPress: onEdit },
              share,
              {
                icon: 'trash-outline',
                label: t('postMenu.delete'),
                danger: true,
                // Deletes nothing yet; onDelete is reached through the question alone.
                onPress: () => setConfirming(true),
              },
            ]
          : [
              share,
              {
                icon: 'flag-outline',
                label: t('postMenu.report'),
                danger: true,
                onPress: onReport,
              },
            ]
      }
    />
  );
}

const styles = StyleSheet.create({
  menu: {
    position: 'absolute',
    width: WIDTH,
    borderWidth: 1,
    borderRadius: radius.md,
    paddingHorizontal: spacing.md,
  },
  question: { gap: spacing.md, paddingVertical: spacing.md },
});
