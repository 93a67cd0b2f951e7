/*
 * Edits the price of a product and, once the switch is on, its promotion, given either as a
 * percentage or as a higher price to be barred. All amounts stay texts in the form, and each
 * change goes to the parent as a partial one. The preview is worked out from the same form by
 * `promoPreview`, so it follows the typing without state of its own.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Chip } from '#/ui/Chip';
import { NumberField } from '#/ui/NumberField';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { type ProductForm, promoPreview } from './product-form';

type Props = { form: ProductForm; onChange: (change: Partial<ProductForm>) => void };

/**
 * The price field changes its meaning with the mode. Under PERCENT it is the price before the
 * promotion: 1000 with 15 % sells at 850. Under BARRED it is the price to pay, and the higher one
 * goes into `barred`.
 */
const PRICE_LABELS = { PERCENT: 'priceLabelRegular', BARRED: 'priceLabelCurrent' } as const;
// Amounts are grouped as in French, in both languages.
const grouped = (value: number) => value.toLocaleString('fr');

/** What a product costs, and the promotion on it. */
export function PriceFields({ form, onChange }: Props) {
  const { t } = useTranslation('beauty');
  // Switching the promotion off sends `isPromo` alone. The percentage and the barred price are not
  // cleared here, so they can show again when it is switched back on.
  return (
    <>
      <NumberField
        label={t(`addProduct.${form.isPromo ? PRICE_LABELS[form.promoMode] : 'priceLabel'}`)}
        placeholder={t('addProduct.pricePlaceholder')}
        hint={t('addProduct.priceHint')}
        unit="FCFA"
        maxDigits={9}
        value={form.price}
        onChangeText={(price) => onChange({ price })}
      />
      <ToggleRow
        title={t('addProduct.promoLabel')}
        subtitle={t('addProduct.promoHint')}
        value={form.isPromo}
        onChange={(isPromo) => onChange({ isPromo })}
      />
      {form.isPromo && <PromoFields form={form} onChange={onChange} />}
    </>
  );
}

function PromoFields({ form, onChange }: Props) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  // Null while the promotion is incomplete or refused, which hides the line at the bottom. A price
  // of 1000 with 15 % gives 850, 1000 and 15.
  const preview = promoPreview(form);
  // A chip changes `promoMode` and leaves the digits alone: 1000 typed as the regular price is
  // read as the current price after a change to BARRED, and needs a higher `barred` beside it.
  return (
    <View style={[styles.promo, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <View style={styles.modes}>
        <Chip
          label={t('addProduct.promoModePercent')}
          selected={form.promoMode === 'PERCENT'}
          onPress={() => onChange({ promoMode: 'PERCENT' })}
        />
        <Chip
          label={t('addProduct.promoModeBarred')}
          selected={form.promoMode === 'BARRED'}
          onPress={() => onChange({ promoMode: 'BARRED' })}
        />
      </View>
      {form.promoMode === 'PERCENT' ? (
        <NumberField
          label={t('addProduct.promoPercentLabel')}
          placeholder={t('addProduct.promoPercentPlaceholder')}
          hint={t('addProduct.promoPercentHint')}
          unit="%"
          maxDigits={2}
          value={form.percent}
          onChangeText={(percent) => onChange({ percent })}
        />
      ) : (
        <NumberField
          label={t('addProduct.promoBarredLabel')}
          placeholder={t('addProduct.promoBarredPlaceholder')}
          unit="FCFA"
          maxDigits={9}
          value={form.barred}
          onChangeText={(barred) => onChange({ barred })}
        />
      )}
      {preview && (
        <Txt size="sm" weight="semibold" color="success" aria-live="polite">
          {t('addProduct.promoPreview', {
            percent: preview.percent,
            price: grouped(preview.price),
            compareAt: grouped(preview.compareAt),
          })}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  promo: { gap: spacing.sm, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
  modes: { flexDirection: 'row', gap: spacing.sm },
});
