import { useQuery } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { sharedChangesSince } from '#/core/changes-since';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { Chip } from '#/ui/Chip';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { LoadedForm } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { TagEditor } from '#/ui/TagEditor';
import { TextField } from '#/ui/TextField';
import { Switch, ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import {
  type BeautyField,
  type BeautyProfile,
  beautyProfileQuery,
  isShown,
  NEW_BEAUTY_PROFILE,
  SKIN_TYPES,
  saveBeautyProfile,
  UNDERTONES,
} from './beauty-profile';
import { storedDate, typedDate } from './birthday';

const goBack = () => goBackOr('/(app)/(me)/settings');

export function EditBeautyProfileScreen() {
  const { t } = useTranslation('pages');
  const accountId = useAccountId();
  return (
    <Screen title={t('beautyProfileEdit.title')} onBack={goBack}>
      {accountId && <Editing accountId={accountId} />}
    </Screen>
  );
}

function Editing({ accountId }: { accountId: string }) {
  const query = useQuery(beautyProfileQuery(accountId));
  return (
    <LoadedForm query={query}>
      {(stored) => <EditForm accountId={accountId} stored={stored ?? NEW_BEAUTY_PROFILE} />}
    </LoadedForm>
  );
}

const DATE_PARTS = [
  { part: 'day', length: 2, placeholder: 'dayPlaceholder' },
  { part: 'month', length: 2, placeholder: 'monthPlaceholder' },
  { part: 'year', length: 4, placeholder: 'yearPlaceholder' },
] as const;

function EditForm({ accountId, stored }: { accountId: string; stored: BeautyProfile }) {
  const { t } = useTranslation('pages');
  // As it was when the form opened: later reloads must not undo what is typed.
  const [form, setForm] = useState(stored);
  const [date, setDate] = useState(() => typedDate(stored.birthdate));
  const read = () => ({ ...form, birthdate: storedDate(date) });
  const [changes] = useState(() => sharedChangesSince(read));
  const change = (part: Partial<BeautyProfile>) => setForm((typed) => ({ ...typed, ...part }));
  const navigation = useNavigation();
  const save = useAction(async () => {
    await saveBeautyProfile(accountId, changes(read()));
    if (navigation.isFocused()) goBack();
  });

  const show = (field: BeautyField, visible: boolean) =>
    change({ field_visibility: { ...form.field_visibility, [field]: visible } });
  const section = (field: BeautyField, title: string) => ({
    title,
    visible: isShown(form.field_visibility, field),
    onToggleVisible: (visible: boolean) => show(field, visible),
  });
  const tags = (field: 'concerns' | 'favorite_products' | 'allergies', label: string) => (
    <TagEditor
      values={form[field]}
      onChange={(values) => change({ [field]: values })}
      placeholder={t('beautyProfileEdit.addTagPlaceholder')}
      accessibilityLabel={label}
    />
  );
  return (
    <>
      <Txt color="textSecondary">{t('beautyProfileEdit.intro')}</Txt>
      <Section {...section('skin_type', t('beautyProfileEdit.skinTypeLabel'))}>
        <ChipSelect
          options={SKIN_TYPES.map((value) => ({
            value,
            label: t(`beautyProfileEdit.skinTypes.${value}`),
          }))}
          selected={form.skin_type}
          onSelect={(skin_type) => change({ skin_type })}
        />
      </Section>
      <Section {...section('undertone', t('beautyProfileEdit.undertoneLabel'))}>
        <ChipSelect
          options={UNDERTONES.map((value) => ({
            value,
            label: t(`beautyProfileEdit.undertones.${value}`),
          }))}
          selected={form.undertone}
          onSelect={(undertone) => change({ undertone })}
        />
      </Section>
      <Section
        {...section('concerns', t('beautyProfileEdit.concernsLabel'))}
        hint={t('beautyProfileEdit.concernsHint')}
      >
        {tags('concerns', t('beautyProfileEdit.concernsLabel'))}
      </Section>
      <Section
        {...section('favorite_products', t('beautyProfileEdit.favoriteProductsLabel'))}
        hint={t('beautyProfileEdit.favoriteProductsHint')}
      >
        {tags('favorite_products', t('beautyProfileEdit.favoriteProductsLabel'))}
      </Section>
      <Section {...section('allergies', t('beautyProfileEdit.allergiesLabel'))}>
        {tags('allergies', t('beautyProfileEdit.allergiesLabel'))}
      </Section>
      <Section
        {...section('birthdate', t('beautyProfileEdit.birthdateLabel'))}
        hint={t('beautyProfileEdit.birthdateHint')}
      >
        <View style={styles.date}>
          {DATE_PARTS.map(({ part, length, placeholder }) => (
            <TextField
              key={part}
              hideLabel
              label={t(`beautyProfileEdit.${placeholder}`)}
              placeholder={t(`beautyProfileEdit.${placeholder}`)}
              inputMode="numeric"
              value={date[part]}
              onChangeText={(text) =>
                setDate((typed) => ({ ...typed, [part]: text.replace(/\D/g, '').slice(0, length) }))
              }
              style={part === 'year' ? styles.year : styles.part}
            />
          ))}
        </View>
        <ToggleRow
          title={t('beautyProfileEdit.yearVisibilityLabel')}
          value={isShown(form.field_visibility, 'birthdate_year')}
          onChange={(visible) => show('birthdate_year', visible)}
        />
      </Section>
      <ErrorTooltip message={save.error} />
      <Button
        title={t(save.busy ? 'profileEdit.saving' : 'profileEdit.saveButton')}
        busy={save.busy}
        onPress={() => save.run()}
      />
    </>
  );
}

/** A part of the form, with the choice whether others see it. */
function Section({
  title,
  hint,
  visible,
  onToggleVisible,
  children,
}: {
  title: string;
  hint?: string;
  visible: boolean;
  onToggleVisible: (visible: boolean) => void;
  children: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  return (
    <View style={[styles.section, { borderTopColor: colors.border }]}>
      <View style={styles.head}>
        <Txt heading={2} weight="semibold" style={styles.title}>
          {title}
        </Txt>
        <Switch
          label={t('beautyProfileEdit.visibilityToggleLabel', { field: title })}
          value={visible}
          onChange={onToggleVisible}
        />
      </View>
      {hint && (
        <Txt size="sm" color="textSecondary">
          {hint}
        </Txt>
      )}
      {children}
    </View>
  );
}

/** One choice or none. */
function ChipSelect<V extends string>({
  options,
  selected,
  onSelect,
}: {
  options: { value: V; label: string }[];
  selected: V | null;
  onSelect: (value: V | null) => void;
}) {
  return (
    <View style={styles.chips}>
      {options.map(({ value, label }) => (
        <Chip
          key={value}
          label={label}
          selected={value === selected}
          onPress={() => onSelect(value === selected ? null : value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm, paddingTop: spacing.md, borderTopWidth: 1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  title: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
  date: { flexDirection: 'row', gap: spacing.sm },
  part: { flex: 1 },
  year: { flex: 1.5 },
});
