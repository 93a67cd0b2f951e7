/*
 * Lays out the filter form, with each filter as a box whose fields appear once it is ticked. The
 * form belongs to the parent: an edit copies it with the changed values and hands the copy to
 * `onForm`, so the only state here is whether the country sheet is open. `filter` draws a box with
 * its fields, and `textField` builds on it for city and brand. Ticks and values are stored apart,
 * so an unticked filter keeps its value for the next time it is ticked.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CountrySheet } from '#/features/auth/components/CountrySheet';
import { useProductLabels } from '#/features/catalog/labels';
import { PRODUCT_AGE_GROUPS, PRODUCT_SKIN_TYPES } from '#/features/catalog/product-options';
import { Button } from '#/ui/Button';
import { CheckRow } from '#/ui/CheckRow';
import { Chip } from '#/ui/Chip';
import { MultiSelectChips } from '#/ui/MultiSelectChips';
import { TextField } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';
import { type FilterForm, type FilterName, typeThreshold } from './product-filters';
import { MAX_QUERY } from './search';

/**
 * Percentages offered as chips; another number can be typed into the field below them.
 */
const DISCOUNTS = [10, 15, 25, 50, 75];

/** The filters of an advanced search: a box for each, and its values once it is ticked. */
export function FilterFields({
  form,
  onForm,
}: {
  form: FilterForm;
  onForm: (form: FilterForm) => void;
}) {
  const { t } = useTranslation('common');
  const labels = useProductLabels();
  const [isPicking, setPicking] = useState(false);
  // Merges into the form of this render, so whatever one event changes must go into a single call.
  // Of two calls in a row, the second would start from the old form and undo the first. This is
  // why a discount chip sends `threshold` and `typedThreshold` together.
  const change = (values: Partial<FilterForm>) => onForm({ ...form, ...values });
  // Called as a plain function, not used as a component. A component defined in here would be a
  // new type on every render, and React would mount its text field anew, losing the focus at each
  // letter.
  const filter = (name: FilterName, label: string, fields: ReactNode) => {
    // With ['city'] ticked, ticking 'brand' gives ['city', 'brand'], and unticking 'city' then
    // gives ['brand']. Either way a new list is made and the parent's stays as it was.
    const ticked = form.ticked.includes(name);
    return (
      <View>
        <CheckRow
          label={label}
          checked={ticked}
          onChange={() =>
            change({
              ticked: ticked ? form.ticked.filter((one) => one !== name) : [...form.ticked, name],
            })
          }
        />
        {ticked && fields}
      </View>
    );
  };
  // `name` serves both as the tick and as the key of the value. That holds for city and brand,
  // which go by one name in both places.
  const textField = (name: 'city' | 'brand', label: string, placeholder: string) =>
    filter(
      name,
      label,
      <TextField
        hideLabel
        label={label}
        placeholder={placeholder}
        value={form[name]}
        maxLength={MAX_QUERY}
        onChangeText={(text) => change({ [name]: text })}
      />,
    );
  // A discount chip shows as selected only while `typedThreshold` is empty: pressing 25% sets the
  // threshold to 25 and clears the typed text, and a typed 25 leaves the chip unselected. The
  // country sheet stands outside the boxes, so it does not depend on a tick; picking a country
  // changes the form, while `isPicking` goes back to false through `onClose`.
  return (
    <>
      {filter(
        'country',
        t('search.advanced.filters.country'),
        <Button
          compact
          kind="secondary"
          title={form.country ?? t('search.advanced.filters.countryPlaceholder')}
          onPress={() => setPicking(true)}
        />,
      )}
      {textField(
        'city',
        t('search.advanced.filters.city'),
        t('search.advanced.filters.cityPlaceholder'),
      )}
      {textField(
        'brand',
        t('search.advanced.filters.brand'),
        t('search.advanced.filters.brandPlaceholder'),
      )}
      {filter(
        'skinTypes',
        t('search.advanced.filters.skinType'),
        <MultiSelectChips
          options={PRODUCT_SKIN_TYPES.map((value) => ({ value, label: labels.skinType(value) }))}
          selected={form.skinTypes as (typeof PRODUCT_SKIN_TYPES)[number][]}
          onChange={(skinTypes) => change({ skinTypes })}
        />,
      )}
      {filter(
        'ageGroups',
        t('search.advanced.filters.audience'),
        <MultiSelectChips
          options={PRODUCT_AGE_GROUPS.map((value) => ({ value, label: labels.ageGroup(value) }))}
          selected={form.ageGroups as (typeof PRODUCT_AGE_GROUPS)[number][]}
          onChange={(ageGroups) => change({ ageGroups })}
        />,
      )}
      {filter(
        'discount',
        t('search.advanced.filters.discount'),
        <View style={styles.discount}>
          <View style={styles.chips}>
            {(['GTE', 'LTE'] as const).map((comparator) => (
              <Chip
                key={comparator}
                quiet
                label={t(
                  comparator === 'GTE'
                    ? 'search.advanced.filters.discountAtLeast'
                    : 'search.advanced.filters.discountAtMost',
                )}
                selected={form.comparator === comparator}
                onPress={() => change({ comparator })}
              />
            ))}
          </View>
          <View style={styles.chips}>
            {DISCOUNTS.map((threshold) => (
              <Chip
                key={threshold}
                label={`${threshold}%`}
                selected={form.threshold === threshold && form.typedThreshold === ''}
                onPress={() => change({ threshold, typedThreshold: '' })}
              />
            ))}
          </View>
          <TextField
            hideLabel
            label={t('search.advanced.filters.discountCustomPlaceholder')}
            placeholder={t('search.advanced.filters.discountCustomPlaceholder')}
            inputMode="numeric"
            value={form.typedThreshold}
            onChangeText={(text) => change(typeThreshold(text))}
          />
        </View>,
      )}
      <CountrySheet
        visible={isPicking}
        title={t('search.advanced.filters.countryPickerTitle')}
        onPick={({ name }) => change({ country: name })}
        onClose={() => setPicking(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  discount: { gap: spacing.xs },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});
