import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import type { Action } from '#/ui/use-action';

/** Takes a promo code, or shows the one that holds. */
export function PromoField({
  applied,
  typed,
  onType,
  apply,
  onRemove,
  locked,
}: {
  applied: string | null;
  typed: string;
  onType: (code: string) => void;
  apply: Action<[]>;
  onRemove: () => void;
  /** While an order with this total is on its way. */
  locked: boolean;
}) {
  const colors = useColors();
  const { t } = useTranslation('marketplace');
  const mayApply = typed.trim() !== '' && !locked;
  return (
    <>
      <Txt heading={2} weight="semibold">
        {t('checkout.promoSectionLabel')}
      </Txt>
      {applied ? (
        <View style={styles.row}>
          <Icon name="pricetag" size={iconSize.md} color={colors.success} />
          <Txt weight="semibold" style={styles.fill}>
            {applied.toUpperCase()}
          </Txt>
          <Button
            compact
            kind="ghost"
            title={t('checkout.promoRemoveLabel')}
            disabled={locked}
            onPress={onRemove}
          />
        </View>
      ) : (
        <View style={styles.row}>
          <TextField
            hideLabel
            label={t('checkout.promoPlaceholder')}
            placeholder={t('checkout.promoPlaceholder')}
            value={typed}
            maxLength={6}
            onChangeText={onType}
            editable={!locked}
            autoCapitalize="characters"
            autoCorrect={false}
            onSubmitEditing={() => mayApply && apply.run()}
            style={styles.field}
          />
          <Button
            kind="secondary"
            title={t('checkout.promoApplyButton')}
            busy={apply.busy}
            disabled={!mayApply}
            onPress={() => apply.run()}
          />
        </View>
      )}
      <ErrorTooltip message={apply.error} />
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
  },
  fill: { flex: 1 },
  // Room for a whole code, also in large letters.
  field: { flex: 1, minWidth: 130 },
});
