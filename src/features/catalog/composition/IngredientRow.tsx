/*
 * Draws one line of a product's composition: the name, a tint for its risk, and a description that
 * unfolds on press. The row keeps no state of its own; whether it is open or marked for removal
 * comes in through props, and presses go back out through the callbacks. A row with no ingredient
 * id is pending: it shows its suggested name with a badge, and gets a border where the others get
 * a tint.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { pickLocalizedText } from '../localized';
import { type CompositionRow, topFlag } from './composition';

/**
 * The keys are the values that `level` can take below, and the values are names of theme colours.
 * `as const` keeps them literal, so that `colors[TONES[level]]` type-checks.
 */
const TONES = { RED: 'danger', ORANGE: 'warning', SAFE: 'success' } as const;

/** An ingredient, tinted by its risk, which says more at a press where there is more to say. */
export function IngredientRow({
  row,
  expanded,
  onToggle,
  removed,
  onRemove,
}: {
  row: CompositionRow;
  expanded: boolean;
  onToggle: () => void;
  /** Marked to be taken out at the next save. */
  removed: boolean;
  /** Marks it, or takes the mark back; for managers alone. */
  onRemove?: () => void;
}) {
  const colors = useColors();
  const { t, i18n } = useTranslation('beauty');
  const flag = topFlag(row);
  // No flag at all counts as SAFE. A pending row ends up here as SAFE too, but shows neither that
  // tint nor that label, because both test `isPending` first.
  const level =
    flag?.risk_level === 'RED' || flag?.risk_level === 'ORANGE' ? flag.risk_level : 'SAFE';
  const isPending = row.ingredient_id === null;
  const name = (isPending ? row.suggested_name : row.ingredients?.inci_name) ?? '';
  // A pending row has nothing to unfold. For the others the ingredient's own description goes
  // before the reason of its flag, and `||` lets an empty text fall through to the next one as
  // null would.
  const reason = isPending
    ? null
    : pickLocalizedText(row.ingredients?.description_i18n, i18n.language) ||
      pickLocalizedText(flag?.reason_i18n, i18n.language);
  // Dropping the empty parts before joining leaves no stray dash: a name without a reason gives
  // two parts and one dash.
  const label = [
    name,
    t(`productComposition.risk.${level}`),
    reason && t('productComposition.reasonHint'),
  ]
    .filter(Boolean)
    .join(' — ');
  // The 1F is added to a hex colour as its alpha, 31 of 255 or about 12 %, so the theme colours
  // named in TONES must be written with six digits. Without a reason the Tap is disabled and loses
  // its button role and expanded state, so a screen reader does not offer a press that does
  // nothing.
  return (
    <View
      style={[
        styles.row,
        isPending
          ? { borderBottomWidth: 1, borderBottomColor: colors.border }
          : { backgroundColor: `${colors[TONES[level]]}1F` },
        removed && styles.removed,
      ]}
    >
      <Tap
        aria-label={isPending ? undefined : label}
        aria-expanded={reason ? expanded : undefined}
        role={reason ? 'button' : 'none'}
        disabled={!reason}
        onPress={onToggle}
        style={styles.content}
      >
        <View style={styles.line}>
          <Txt numberOfLines={1} style={[styles.fill, removed && styles.struck]}>
            {name}
          </Txt>
          {isPending && (
            <Txt size="xs" color="textSecondary" style={styles.pending}>
              {t('productComposition.pendingReviewBadge')}
            </Txt>
          )}
          {reason && (
            <Icon
              name={expanded ? 'chevron-up' : 'chevron-down'}
              size={iconSize.sm}
              color={colors.textSecondary}
            />
          )}
        </View>
        {expanded && reason && (
          <Txt size="sm" color="textSecondary">
            {reason}
          </Txt>
        )}
      </Tap>
      {onRemove && (
        <IconButton
          icon={removed ? 'arrow-undo-outline' : 'trash-outline'}
          color={removed ? 'primary' : 'danger'}
          size={iconSize.md}
          label={t('productComposition.remove', { name })}
          aria-pressed={removed}
          onPress={onRemove}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  removed: { opacity: 0.4 },
  content: {
    flex: 1,
    gap: spacing.xs,
    minHeight: minTouchTarget,
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  struck: { textDecorationLine: 'line-through' },
  pending: { fontStyle: 'italic' },
});
