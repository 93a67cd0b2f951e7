import { Fragment, type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CountrySelect } from '#/features/auth/components/CountrySelect';
import { PhoneInput } from '#/features/auth/components/PhoneInput';
import { DEFAULT_COUNTRY } from '#/features/auth/countries';
import { splitE164Phone } from '#/features/auth/phone';
import { stripDisallowedCityChars } from '#/features/auth/profile-rules';
import { FieldLabel } from '#/ui/FieldLabel';
import { stripDisallowedNameChars } from '#/ui/name-rule';
import { TagEditor } from '#/ui/TagEditor';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import type { PageForm } from '../page-form';
import { stripDisallowedEmailChars } from '../page-schema';

/** The fields about a Page that its creation and its editing share. */
export function PageFields({
  form,
  onChange,
  isNew = false,
  nameError,
  isCheckingName = false,
  onLeaveName,
  children,
}: {
  form: PageForm;
  onChange: (change: Partial<PageForm>) => void;
  /** A new Page has to say how and where it can be reached. */
  isNew?: boolean;
  nameError?: string | null;
  isCheckingName?: boolean;
  onLeaveName?: () => void;
  /** Right after the name. */
  children?: ReactNode;
}) {
  const { t } = useTranslation(['pages', 'common']);
  const [phoneCountry, setPhoneCountry] = useState(
    () => splitE164Phone(form.phone)?.country ?? form.country ?? DEFAULT_COUNTRY,
  );
  const mark = isNew ? ' *' : '';
  const spoken = (name: string) => (isNew ? `${name} (${t('common:requiredField')})` : name);
  // One for each part of the form, in the order shown: the compiler asks for what is missing.
  const { name, ...others }: Record<keyof PageForm, ReactNode> = {
    name: (
      <TextField
        label={t('createPage.nameLabel') + mark}
        aria-label={spoken(t(isNew ? 'createPage.namePlaceholder' : 'createPage.nameLabel'))}
        placeholder={isNew ? t('createPage.namePlaceholder') : undefined}
        maxLength={100}
        value={form.name}
        onChangeText={(text) => onChange({ name: stripDisallowedNameChars(text) })}
        onBlur={onLeaveName}
        error={nameError}
        isChecking={isCheckingName}
      />
    ),
    description: (
      <TextField
        multiline
        counter
        label={t('createPage.descriptionLabel')}
        placeholder={t('createPage.descriptionPlaceholder')}
        maxLength={255}
        value={form.description}
        onChangeText={(description) => onChange({ description })}
      />
    ),
    beautyTags: (
      <View style={styles.group}>
        <FieldLabel>{t('createPage.beautyTagsLabel')}</FieldLabel>
        <TagEditor
          accessibilityLabel={t('createPage.beautyTagsLabel')}
          placeholder={t('beautyProfileEdit.addTagPlaceholder')}
          values={form.beautyTags}
          onChange={(beautyTags) => onChange({ beautyTags })}
        />
        <Txt size="xs" color="textSecondary">
          {t('createPage.beautyTagsHint')}
        </Txt>
      </View>
    ),
    phone: (
      <PhoneInput
        label={t('createPage.phoneLabel') + mark}
        aria-label={spoken(t('createPage.phoneLabel'))}
        placeholder={t('createPage.phonePlaceholder')}
        value={form.phone}
        onChangeValue={(phone) => onChange({ phone })}
        country={phoneCountry}
        onChangeCountry={setPhoneCountry}
      />
    ),
    email: (
      <TextField
        label={t('createPage.emailLabel')}
        placeholder={t('createPage.emailPlaceholder')}
        inputMode="email"
        autoCapitalize="none"
        maxLength={254}
        value={form.email}
        onChangeText={(text) => onChange({ email: stripDisallowedEmailChars(text) })}
      />
    ),
    street: (
      <TextField
        label={t('createPage.addressLabel')}
        placeholder={t('createPage.streetPlaceholder')}
        maxLength={200}
        value={form.street}
        onChangeText={(text) => onChange({ street: stripDisallowedNameChars(text) })}
      />
    ),
    city: (
      <TextField
        label={t('createPage.cityLabel') + mark}
        aria-label={spoken(t('createPage.cityPlaceholder'))}
        placeholder={t('createPage.cityPlaceholder')}
        maxLength={100}
        value={form.city}
        onChangeText={(text) => onChange({ city: stripDisallowedCityChars(text) })}
      />
    ),
    country: (
      <CountrySelect
        label={t('createPage.addressCountryLabel') + mark}
        accessibilityLabel={spoken(t('createPage.addressCountryLabel'))}
        placeholder={t('createPage.countryPlaceholder')}
        value={form.country}
        onChange={(country) => onChange({ country })}
      />
    ),
  };
  return (
    <>
      {name}
      {children}
      {Object.entries(others).map(([field, shown]) => (
        <Fragment key={field}>{shown}</Fragment>
      ))}
    </>
  );
}

const styles = StyleSheet.create({ group: { gap: spacing.xs } });
