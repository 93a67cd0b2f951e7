/*
 * Shows one catalog ingredient with its risk flags and lets staff correct its texts and the reason
 * of each flag. One query feeds all of it: the descriptions and reasons are shown in the reader's
 * language, but the forms take the French text. Each form keeps a draft beside the stored text, so
 * that a change made meanwhile by somebody else can be shown under the field. Saving closes the
 * form only once the update has succeeded.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type Ingredient, ingredientQuery } from '#/features/catalog/ingredients';
import { pickLocalizedText } from '#/features/catalog/localized';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FormButtons } from '#/ui/FormButtons';
import { IconButton } from '#/ui/IconButton';
import { LoadedForm } from '#/ui/Loaded';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { SectionHeader } from '../kit/dashboard-kit';
import { Moved } from '../kit/editor-parts';
import { useDraft } from '../kit/use-draft';
import { IngredientFields, ReasonField } from './IngredientFields';
import { readIngredient, readReason } from './ingredient-form';
import { updateFlagReason, updateIngredient } from './ingredients';

/** Staff correct the French text, which those without their own language read, too. */
const frenchOf = (texts: Parameters<typeof pickLocalizedText>[0]) =>
  pickLocalizedText(texts, 'fr') ?? '';

/**
 * The query may succeed without an ingredient, for instance when the address names one that no
 * longer exists; the empty state then stands in for both cards.
 */
export function CatalogIngredient({ id }: { id: string }) {
  const { t } = useTranslation(['admin', 'common']);
  const query = useQuery(ingredientQuery(id));
  // Independent of the flag below, so the texts and one flag can be open for editing at the same
  // time.
  const [isEditing, setEditing] = useState(false);
  // Holds one id, so at most one flag is edited at a time. Opening a second one unmounts the form
  // of the first, and what was typed there is dropped.
  const [editedFlag, editFlag] = useState<string | null>(null);
  return (
    <LoadedForm query={query}>
      {(ingredient) =>
        ingredient ? (
          <>
            <Card style={styles.card}>
              {isEditing ? (
                <IngredientForm ingredient={ingredient} onClose={() => setEditing(false)} />
              ) : (
                <Description ingredient={ingredient} onEdit={() => setEditing(true)} />
              )}
            </Card>
            <Card style={styles.card}>
              <SectionHeader title={t('pendingIngredients.catalogTab.flagsTitle')} />
              {ingredient.ingredient_flags.length === 0 && (
                <Txt color="textSecondary">{t('pendingIngredients.catalogTab.noFlags')}</Txt>
              )}
              {ingredient.ingredient_flags.map((flag) => (
                <FlagBox
                  key={flag.id}
                  ingredientId={id}
                  flag={flag}
                  isEditing={flag.id === editedFlag}
                  onEdit={() => editFlag(flag.id)}
                  // By now, another one may have been opened.
                  onClose={() => editFlag((edited) => (edited === flag.id ? null : edited))}
                />
              ))}
            </Card>
          </>
        ) : (
          <EmptyState icon="flask-outline" title={t('common:error.ingredientGone')} />
        )
      }
    </LoadedForm>
  );
}

/**
 * What stands here can differ from what the form then offers: a reader in another language sees
 * the description in that language, while the pencil opens the French one.
 */
function Description({ ingredient, onEdit }: { ingredient: Ingredient; onEdit: () => void }) {
  const { t, i18n } = useTranslation('admin');
  const { inci_name, common_names, description_i18n } = ingredient;
  return (
    <>
      <View style={styles.line}>
        <Txt heading={2} size="xl" weight="bold" style={styles.fill}>
          {inci_name}
        </Txt>
        <IconButton
          icon="pencil"
          size={iconSize.md}
          label={t('pendingIngredients.catalogTab.editTitle')}
          onPress={onEdit}
        />
      </View>
      {common_names.length > 0 && <Txt color="textSecondary">{common_names.join(', ')}</Txt>}
      <Txt>
        {pickLocalizedText(description_i18n, i18n.language) ??
          t('pendingIngredients.catalogTab.noDescription')}
      </Txt>
    </>
  );
}

function IngredientForm({ ingredient, onClose }: { ingredient: Ingredient; onClose: () => void }) {
  const { t } = useTranslation('admin');
  // Worked out anew on each render, so it follows the ingredient when the query brings a newer
  // one. The names become one line of text: "Aqua" and "Water" are edited as "Aqua, Water", and
  // readIngredient takes that line apart again on saving.
  const stored = {
    inciName: ingredient.inci_name,
    commonNames: ingredient.common_names.join(', '),
    description: frenchOf(ingredient.description_i18n),
  };
  const draft = useDraft(stored);
  // The order matters: an error from reading the texts or from the update skips onClose, so the
  // form stays open with what was typed and the message appears above the buttons. The update gets
  // the whole ingredient as it was last read, not just its id.
  const save = useAction(async () => {
    await updateIngredient(ingredient, readIngredient(draft.values));
    onClose();
  });
  // For a text that moved, the fields are given what is stored now; for the others they get false
  // and show no notice.
  return (
    <>
      <SectionHeader title={t('pendingIngredients.catalogTab.editTitle')} />
      <IngredientFields
        texts={draft.values}
        onChange={draft.set}
        movedTo={(key) => draft.moved(key) && stored[key]}
      />
      <ErrorTooltip message={save.error} />
      <FormButtons busy={save.busy} onCancel={onClose} onSave={save.run} />
    </>
  );
}

type Flag = Ingredient['ingredient_flags'][number];

/**
 * Whether it is being edited is decided by the parent, which lets only one flag be open. The
 * pencil is hidden meanwhile, since the form brings its own buttons to save and cancel.
 */
function FlagBox({
  ingredientId,
  flag,
  isEditing,
  onEdit,
  onClose,
}: {
  ingredientId: string;
  flag: Flag;
  isEditing: boolean;
  onEdit: () => void;
  onClose: () => void;
}) {
  const colors = useColors();
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'pendingIngredients' });
  const { risk_level: level } = flag;
  // One tone colors both the border and the name of the level: RED gives "danger", ORANGE gives
  // "warning", and a remaining level falls back to the muted text color.
  const tone = level === 'RED' ? 'danger' : level === 'ORANGE' ? 'warning' : 'textSecondary';
  // Read in the language of the interface, while ReasonForm starts from the French text. A flag
  // without a reason shows its level alone.
  const reason = pickLocalizedText(flag.reason_i18n, i18n.language);
  return (
    <View style={[styles.flag, { borderColor: colors[tone] }]}>
      <View style={styles.line}>
        <Txt weight="bold" color={tone} style={styles.fill}>
          {t(`createSection.riskLevel.${level}`)}
        </Txt>
        {!isEditing && (
          <IconButton
            icon="pencil"
            size={iconSize.md}
            label={t('catalogTab.editTitle')}
            onPress={onEdit}
          />
        )}
      </View>
      {isEditing ? (
        <ReasonForm ingredientId={ingredientId} flag={flag} onClose={onClose} />
      ) : (
        reason && <Txt>{reason}</Txt>
      )}
    </View>
  );
}

/**
 * Mounted only while its flag is edited, so each opening starts a new draft from the stored
 * reason.
 */
function ReasonForm({
  ingredientId,
  flag,
  onClose,
}: {
  ingredientId: string;
  flag: Flag;
  onClose: () => void;
}) {
  // An object with a single key, because useDraft tracks its texts by key; "reason" is the one
  // asked about below.
  const stored = { reason: frenchOf(flag.reason_i18n) };
  const draft = useDraft(stored);
  // As with the texts above, a failure leaves the form open. The ingredient's id goes along
  // because the flag is passed separately from the ingredient it belongs to.
  const save = useAction(async () => {
    await updateFlagReason(ingredientId, flag, readReason(draft.values.reason));
    onClose();
  });
  return (
    <>
      <ReasonField value={draft.values.reason} onChange={(reason) => draft.set({ reason })} />
      <Moved to={draft.moved('reason') && stored.reason} />
      <ErrorTooltip message={save.error} />
      <FormButtons busy={save.busy} onCancel={onClose} onSave={save.run} />
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  flag: { gap: spacing.sm, padding: 12, borderWidth: 1, borderRadius: radius.md },
});
