/*
 * Draws the part of a form that products and ranges have in common: chips for categories, skin
 * types and age groups, each inside a named group. It keeps no state of its own. The form comes in
 * from the parent, and a choice or typed text goes back through `onChange` as a partial change,
 * which the parent merges into the rest.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { MultiSelectChips } from '#/ui/MultiSelectChips';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useProductLabels } from '../labels';
import {
  MAX_PRODUCT_CATEGORIES,
  PRODUCT_AGE_GROUPS,
  PRODUCT_CATEGORIES,
  PRODUCT_SKIN_TYPES,
} from '../product-options';
import { CATEGORY_ICONS } from './category-icons';
import type { Described } from './described';

/** A field that is not one line of text, with its name and what it is for. */
export function Field({
  label,
  hint,
  children,
}: {
  label: string;
  hint?: string;
  children: ReactNode;
}) {
  // The label is plain text that is tied to no control, so the group carries the same name for
  // screen readers, which can then tell which set of chips they are in.
  return (
    <View role="group" aria-label={label} style={styles.field}>
      <Txt size="sm" weight="semibold">
        {label}
      </Txt>
      {hint && (
        <Txt size="xs" color="textSecondary">
          {hint}
        </Txt>
      )}
      {children}
    </View>
  );
}

/** Categories, skin types and age groups: of products and ranges alike. */
export function DescriptionFields({
  of,
  form,
  onChange,
  mark = (label) => label,
}: {
  /**
   * Start of the translation keys: with 'addRange' the first label is read from
   * `addRange.categoryLabel`. A key added below is needed under both names.
   */
  of: 'addProduct' | 'addRange';
  form: Described;
  /**
   * Gets just the field that moved, such as `{ skinTypes }`. A parent that took it for the whole
   * form would lose the other fields.
   */
  onChange: (change: Partial<Described>) => void;
  /** Adds a remark to the name of a field. */
  mark?: (label: string, field: 'categories' | 'skinTypes' | 'ageGroups') => string;
}) {
  const { t } = useTranslation('beauty');
  const labels = useProductLabels();
  // Taking AUTRE off the categories sends no change of `customCategory`: its field goes away,
  // while the words stay in the form unless the parent clears them. `storedCategories` uses them
  // only where AUTRE is selected.
  return (
    <>
      <Field
        label={mark(t(`${of}.categoryLabel`), 'categories')}
        hint={t(`${of}.categoryMaxHint`, { max: MAX_PRODUCT_CATEGORIES })}
      >
        <MultiSelectChips
          options={PRODUCT_CATEGORIES.map((value) => ({
            value: value as string,
            label: labels.category(value),
            icon: CATEGORY_ICONS[value],
          }))}
          selected={form.categories}
          onChange={(categories) => onChange({ categories })}
          max={MAX_PRODUCT_CATEGORIES}
          collapsedCount={10}
        />
        {form.categories.includes('AUTRE') && (
          <TextField
            hideLabel
            label={t(`${of}.customCategoryPlaceholder`)}
            placeholder={t(`${of}.customCategoryPlaceholder`)}
            value={form.customCategory}
            maxLength={60}
            onChangeText={(text) => onChange({ customCategory: text })}
          />
        )}
      </Field>
      <Field label={mark(t(`${of}.skinTypeLabel`), 'skinTypes')} hint={t(`${of}.skinTypeHint`)}>
        <MultiSelectChips
          options={PRODUCT_SKIN_TYPES.map((value) => ({
            value: value as string,
            label: labels.skinType(value),
          }))}
          selected={form.skinTypes}
          onChange={(skinTypes) => onChange({ skinTypes })}
          collapsedCount={8}
        />
      </Field>
      <Field label={mark(t(`${of}.ageGroupLabel`), 'ageGroups')} hint={t(`${of}.ageGroupHint`)}>
        <MultiSelectChips
          options={PRODUCT_AGE_GROUPS.map((value) => ({
            value: value as string,
            label: labels.ageGroup(value),
          }))}
          selected={form.ageGroups}
          onChange={(ageGroups) => onChange({ ageGroups })}
        />
      </Field>
    </>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.xs },
});
