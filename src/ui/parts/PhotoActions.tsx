import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '../BottomSheet';
import { Icon, type IconName } from '../Icon';
import { Layer } from '../Layer';
import { RoundButton } from '../RoundButton';
import { Tap } from '../Tap';
import { Txt } from '../Txt';
import { useColors } from '../theme';
import { iconSize, minTouchTarget, radius, spacing } from '../tokens';
import { centeredTouchTarget } from '../touch';

export interface PhotoActionsProps {
  photo: { id: string | null };
  onClose: () => void;
  onDeleteHistoryItem?: (id: string) => void;
  onDeleteCurrent?: () => void;
  onSetAsCurrent?: (id: string) => void;
}

/** The viewer's menu: make an old photo the current one, or delete a photo once confirmed. */
export function PhotoActions({
  photo,
  top,
  onClose,
  onDeleteHistoryItem,
  onDeleteCurrent,
  onSetAsCurrent,
}: PhotoActionsProps & { top: number }) {
  const { t } = useTranslation('common');
  // With the photo that the menu was opened for: meanwhile another may take its place in the list.
  const [open, setOpen] = useState<{ part: 'menu' | 'question'; id: string | null } | null>(null);

  const { id } = open ?? photo;
  const deletable = id === null ? onDeleteCurrent : onDeleteHistoryItem;
  const settable = id !== null && onSetAsCurrent;
  if (!deletable && !settable) return null;

  const close = () => setOpen(null);
  const remove = () => {
    close();
    if (id !== null) return onDeleteHistoryItem?.(id);
    onDeleteCurrent?.();
    onClose();
  };
  return (
    <>
      <RoundButton
        icon="ellipsis-vertical"
        label={t('photoViewer.optionsLabel')}
        aria-haspopup="menu"
        onPress={() => setOpen({ part: 'menu', id })}
        style={{ top, right: spacing.sm }}
      />
      <Layer
        visible={open?.part === 'menu'}
        onClose={close}
        label={t('photoViewer.optionsLabel')}
        placement="center"
        panelStyle={[styles.menu, { top: top + minTouchTarget + spacing.xs }]}
      >
        {settable && (
          <Row
            icon="checkmark-circle-outline"
            color="primary"
            label={t('photoViewer.setAsCurrentLabel')}
            onPress={() => {
              close();
              settable(id);
              onClose();
            }}
          />
        )}
        {deletable && (
          <Row
            icon="trash-outline"
            color="danger"
            label={t(id === null ? 'photoViewer.deleteCurrentLabel' : 'photoViewer.deleteLabel')}
            onPress={() => setOpen({ part: 'question', id })}
          />
        )}
      </Layer>
      <BottomSheet
        visible={open?.part === 'question'}
        onClose={close}
        label={t('photoViewer.deleteConfirmMessage')}
      >
        <Txt weight="semibold">{t('photoViewer.deleteConfirmMessage')}</Txt>
        <View style={styles.buttons}>
          <Tap onPress={close} style={centeredTouchTarget}>
            <Txt size="sm" weight="semibold" color="textSecondary">
              {t('cancel')}
            </Txt>
          </Tap>
          <Tap onPress={remove} style={centeredTouchTarget}>
            <Txt size="sm" weight="bold" color="danger">
              {t('delete')}
            </Txt>
          </Tap>
        </View>
      </BottomSheet>
    </>
  );
}

function Row({
  icon,
  color,
  label,
  onPress,
}: {
  icon: IconName;
  color: 'primary' | 'danger';
  label: string;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <Tap aria-label={label} onPress={onPress} style={styles.row}>
      <Icon name={icon} size={iconSize.md} color={colors[color]} />
      <Txt size="sm">{label}</Txt>
    </Tap>
  );
}

const styles = StyleSheet.create({
  menu: {
    position: 'absolute',
    right: spacing.sm,
    width: 'auto',
    minWidth: 220,
    paddingVertical: spacing.xs,
    borderRadius: radius.lg,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 48,
    paddingHorizontal: spacing.md,
  },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
