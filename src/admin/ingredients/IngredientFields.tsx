/*
 * The text fields shared by the forms that create and correct an ingredient. They hold no state:
 * values come from the caller, and each edit goes back to it as a change with a single key, which
 * the caller merges into the rest.
 */
import { useTranslation } from 'react-i18next';
import { TextField } from '#/ui/TextField';
import { Moved } from '../kit/editor-parts';
import type { IngredientTexts } from './ingredient-form';

export function IngredientFields({
  texts,
  onChange,
  movedTo,
}: {
  texts: IngredientTexts;
  /** With what was typed, alone. */
  onChange: (change: Partial<IngredientTexts>) => void;
  /** What a text became meanwhile, where somebody else changed it too. */
  movedTo?: (key: keyof IngredientTexts) => string | false;
}) {
  // When an ingredient is being created, movedTo is left out, and the notices below then get
  // undefined.
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients.createSection' });
  return (
    <>
      <TextField
        label={t('inciNameLabel')}
        value={texts.inciName}
        onChangeText={(inciName) => onChange({ inciName })}
        maxLength={150}
      />
      <Moved to={movedTo?.('inciName')} />
      <TextField
        label={t('commonNamesLabel')}
        placeholder={t('commonNamesHint')}
        value={texts.commonNames}
        onChangeText={(commonNames) => onChange({ commonNames })}
        maxLength={300}
      />
      <Moved to={movedTo?.('commonNames')} />
      <TextField
        label={t('descriptionLabel')}
        placeholder={t('descriptionPlaceholder')}
        value={texts.description}
        onChangeText={(description) => onChange({ description })}
        maxLength={1000}
        multiline
      />
      <Moved to={movedTo?.('description')} />
    </>
  );
}

/**
 * Stands apart from the other texts because a reason belongs to a risk level: it is shown on
 * creation only once a level is chosen, and alone when a flag is edited. A notice about a moved
 * reason is left to the caller.
 */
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
