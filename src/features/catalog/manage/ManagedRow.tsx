/*
 * Draws one line of a management list: a small picture, up to three texts, an edit button and a
 * delete button. It keeps no state of its own. The caller says through `deleting` that a removal
 * is under way, and a spinner then takes the place of the delete button, so it can't be pressed a
 * second time; editing stays possible meanwhile.
 */
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { IconButton } from '#/ui/IconButton';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';

/** A product or range in the lists of those who manage them. */
export function ManagedRow({
  photo,
  title,
  subtitle,
  detail,
  onEdit,
  deleteLabel,
  deleting,
  onDelete,
}: {
  photo?: string;
  title: string;
  subtitle: string;
  /**
   * Left out when undefined. No line limit is set for it, while title and subtitle are cut after
   * one line.
   */
  detail?: string;
  onEdit: () => void;
  /**
   * Given by the caller, whereas the edit button has one fixed label for whatever the row shows.
   */
  deleteLabel: string;
  deleting: boolean;
  onDelete: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  return (
    <View style={[styles.row, { borderBottomColor: colors.border }]}>
      <CachedImage
        source={{ uri: resolveStoredImageUrl(photo) }}
        style={[styles.photo, { backgroundColor: colors.border }]}
      />
      <View style={styles.words}>
        <Txt weight="semibold" numberOfLines={1}>
          {title}
        </Txt>
        <Txt size="sm" color="textSecondary" numberOfLines={1}>
          {subtitle}
        </Txt>
        {detail && (
          <Txt size="sm" weight="medium">
            {detail}
          </Txt>
        )}
      </View>
      <IconButton
        icon="create-outline"
        size={iconSize.md}
        color="primary"
        label={t('productDetail.editLabel')}
        onPress={onEdit}
      />
      {deleting ? (
        <View style={styles.spinner}>
          <ActivityIndicator size="small" color={colors.danger} />
        </View>
      ) : (
        <IconButton
          removesRow
          icon="trash-outline"
          size={iconSize.md}
          color="danger"
          label={deleteLabel}
          onPress={onDelete}
        />
      )}
    </View>
  );
}

/**
 * `words` takes the room that the picture and the buttons leave, so the fixed width of `spinner`
 * decides how wide the text is while a deletion runs.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 76,
    paddingVertical: spacing.sm,
    borderBottomWidth: 1,
  },
  photo: { width: 48, height: 48, borderRadius: radius.md },
  words: { flex: 1 },
  spinner: { width: minTouchTarget },
});
