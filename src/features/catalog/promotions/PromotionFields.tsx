/*
 * Keeps a whole promo code form in one state object and writes it on saving. Each field passes its
 * new value to `change`. On saving, `read` turns the form into request parameters or throws a
 * message for the user, and `write` then creates a code or changes the edited one. `ProductChoice`
 * offers the Page's products, with search and further pages, and appears only while the code is
 * meant for a single product.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { changesSince } from '#/core/changes-since';
import { FormError, humanizeValidationError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Chip } from '#/ui/Chip';
import { DateRangePicker } from '#/ui/DateRangePicker';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { CancelButton, SaveButton } from '#/ui/FormButtons';
import { Loaded } from '#/ui/Loaded';
import { NumberField } from '#/ui/NumberField';
import { SearchField } from '#/ui/SearchField';
import { TextField } from '#/ui/TextField';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useSettled } from '#/ui/use-settled';
import { shopProductsQuery } from '../shop-products';
import {
  EMPTY_PROMOTION,
  type Promotion,
  type PromotionForm,
  promotionFormOf,
  readPromotion,
} from './promotion-form';
import { changePromotion, createPromotion } from './promotions';

/** Creates a promo code, or changes one. */
export function PromotionFields({
  pageId,
  edited,
  onCancel,
  onSaved,
}: {
  pageId: string;
  /** None for a new one. */
  edited: Promotion | null;
  onCancel: () => void;
  /**
   * Called only after the request has succeeded; if reading or writing throws, it isn't reached.
   */
  onSaved: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  // `edited` fills the form on the first render only. To edit another code, the parent has to
  // mount the component anew, for example with a different `key`.
  const [form, setForm] = useState(() => (edited ? promotionFormOf(edited) : EMPTY_PROMOTION));
  // Merges into the latest state rather than the `form` of this render, so two changes made in
  // quick succession both survive. Fields that are hidden keep their values: a chosen product is
  // still there after switching to all products and back.
  const change = (values: Partial<PromotionForm>) => setForm((last) => ({ ...last, ...values }));
  // Switching the type leaves the typed value alone, so 15 percent becomes a fixed amount of 15
  // until it is changed.
  const isPercentage = form.discountType === 'PERCENTAGE';

  // Throws instead of returning the problem, so a refused form stops `write` before a request is
  // made.
  const read = () => {
    const { params, problem } = readPromotion(form, edited);
    if (problem) {
      // A problem either names a text of its own or carries a validation message to be put in
      // plain words. If that yields nothing, `codeError` is shown, so the error is not left blank.
      throw new FormError(
        problem.key
          ? t(`promotions.${problem.key}`)
          : humanizeValidationError(problem.message) || t('promotions.codeError'),
      );
    }
    return params;
  };
  // Created once and kept, with the `read` of the first render, which still sees the form as it
  // was opened. The arrow function is needed: the result is itself a function, and React would
  // take it for an initializer and call it. The groups join parameters that depend on each other,
  // such as a type and its value: 10 percent is not a fixed amount of 10.
  const [changes] = useState(() =>
    changesSince(read, [
      ['p_discount_type', 'p_discount_value'],
      ['p_scope', 'p_product_id'],
      ['p_starts_at', 'p_expires_at'],
    ]),
  );
  const write = useAction(async () => {
    const params = read();
    // Both requests are awaited, so that a failure reaches `useAction` and `onSaved` doesn't run
    // too early.
    if (edited) await changePromotion(edited.id, params, changes(params));
    else await createPromotion(pageId, params);
    onSaved();
  });
  return (
    <View style={[styles.form, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <TextField
        label={t('promotions.codePlaceholder')}
        placeholder={t('promotions.codePlaceholder')}
        hideLabel
        autoCapitalize="characters"
        maxLength={6}
        value={form.code}
        onChangeText={(code) => change({ code })}
      />
      <View style={styles.chips}>
        <Chip
          label={t('promotions.percentageLabel')}
          selected={isPercentage}
          onPress={() => change({ discountType: 'PERCENTAGE' })}
        />
        <Chip
          label={t('promotions.fixedAmountLabel')}
          selected={!isPercentage}
          onPress={() => change({ discountType: 'FIXED_AMOUNT' })}
        />
      </View>
      <NumberField
        label={t('promotions.valueLabel')}
        placeholder={t(
          isPercentage ? 'promotions.percentagePlaceholder' : 'promotions.fixedAmountPlaceholder',
        )}
        maxDigits={9}
        value={form.value}
        onChangeText={(value) => change({ value })}
      />
      <View style={styles.chips}>
        <Chip
          label={t('promotions.allProductsLabel')}
          selected={form.scope === 'ALL_PRODUCTS'}
          onPress={() => change({ scope: 'ALL_PRODUCTS' })}
        />
        <Chip
          label={t('promotions.specificProductLabel')}
          selected={form.scope === 'PRODUCT'}
          onPress={() => change({ scope: 'PRODUCT' })}
        />
      </View>
      {form.scope === 'PRODUCT' && (
        <ProductChoice
          pageId={pageId}
          chosen={form.product}
          onChange={(product) => change({ product })}
        />
      )}
      <DateRangePicker
        value={form.dates}
        onChange={(dates) => change({ dates })}
        presets={[
          { label: t('promotions.presetOneDay'), days: 1 },
          { label: t('promotions.presetTwoDays'), days: 2 },
          { label: t('promotions.presetOneWeek'), days: 7 },
        ]}
      />
      <Txt size="xs" color="textSecondary">
        {t('promotions.endDateHint')}
      </Txt>
      <ToggleRow
        title={t('promotions.activeLabel')}
        value={form.active}
        onChange={(active) => change({ active })}
      />
      <ErrorTooltip message={write.error} />
      <View style={styles.buttons}>
        <CancelButton disabled={write.busy} onPress={onCancel} />
        <SaveButton
          title={t(edited ? 'promotions.editSubmitButton' : 'promotions.submitButton')}
          aria-label={t(
            edited ? 'promotions.editSubmitButtonLabel' : 'promotions.submitButtonLabel',
          )}
          busy={write.busy}
          onPress={() => write.run()}
        />
      </View>
    </View>
  );
}

/**
 * Taken from the form's type so that the two can't drift apart. It may be empty, hence
 * `chosen?.id` below.
 */
type Choice = PromotionForm['product'];

function ProductChoice({
  pageId,
  chosen,
  onChange,
}: {
  pageId: string;
  chosen: Choice;
  /**
   * Passes on the name with the id, so the choice can be shown later even when its product isn't
   * among those loaded.
   */
  onChange: (product: Choice) => void;
}) {
  const { t } = useTranslation(['beauty', 'common']);
  const [search, setSearch] = useState('');
  // Only the trimmed and settled text enters the query, so a blank at the end doesn't start
  // another search. The field keeps the raw text, or a space between two words could not be typed.
  const query = useInfiniteQuery(shopProductsQuery(pageId, { search: useSettled(search.trim()) }));
  return (
    <Loaded query={query}>
      {({ pages }) => {
        const found = pages.flatMap(({ products }) => products);
        // False when nothing is chosen, which is why the next line tests `chosen` as well.
        const isChosenFound = found.some(({ id }) => id === chosen?.id);
        // Puts the chosen product in front when the loaded pages lack it, so the selection stays
        // visible during a search. With A chosen and B and C found, the chips are A, B, C; with B
        // chosen they remain B, C.
        const products = chosen && !isChosenFound ? [chosen, ...found] : found;
        // The search field is shown when there is more to load or something has been typed.
        // Without the second condition it would vanish as soon as a search fitted on one page, and
        // the text could no longer be cleared.
        return (
          <View>
            {(query.hasNextPage || search !== '') && (
              <SearchField
                value={search}
                onChange={setSearch}
                placeholder={t('addRange.productsSearchPlaceholder')}
              />
            )}
            <View style={styles.chips}>
              {products.map(({ id, name }) => (
                <Chip
                  key={id}
                  label={name}
                  selected={id === chosen?.id}
                  onPress={() => onChange({ id, name })}
                />
              ))}
            </View>
            {query.hasNextPage && (
              <Button
                compact
                kind="ghost"
                title={t('common:expandableText.showMore')}
                busy={query.isFetchingNextPage}
                onPress={() => query.fetchNextPage()}
              />
            )}
          </View>
        );
      }}
    </Loaded>
  );
}

/**
 * `chips` serves the discount types, the scopes and the products; it wraps because the list of
 * products can grow with each page loaded.
 */
const styles = StyleSheet.create({
  form: { gap: 12, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
