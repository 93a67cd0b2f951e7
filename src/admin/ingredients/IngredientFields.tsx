import { useTranslation } from 'react-i18next';
import { TextField } from '#/ui/TextField';
import type { IngredientTexts } from './ingredient-form';

export function IngredientFields({
  texts,
  onChange,
}: {
  texts: IngredientTexts;
  onChange: (texts: IngredientTexts) => void;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients.createSection' });
  return (
    <>
      <TextField
        label={t('inciNameLabel')}
        value={texts.inciName}
        onChangeText={(inciName) => onChange({ ...texts, inciName })}
        maxLength={150}
      />
      <TextField
        label={t('commonNamesLabel')}
        placeholder={t('commonNamesHint')}
        value={texts.commonNames}
        onChangeText={(commonNames) => onChange({ ...texts, commonNames })}
        maxLength={300}
      />
      <TextField
        label={t('descriptionLabel')}
        placeholder={t('descriptionPlaceholder')}
        value={texts.description}
        onChangeText={(description) => onChange({ ...texts, description })}
        maxLength={1000}
        multiline
      />
    </>
  );
}

export function ReasonField({
  value,
  onChange,
}: {
  value: string;
  onChange: (reason: string) => void;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients.createSection' });
  return (
    <TextField
      label={t('reasonLabel')}
      placeholder={t('reasonPlaceholder')}
      value={value}
      onChangeText={onChange}
      maxLength={1000}
      multiline
    />
  );
}
