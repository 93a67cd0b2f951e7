/*
 * Lays out the whole product form, in the order in which it is filled in, from photos to
 * description. It holds no state: values are read from `form`, and edits leave through the intake,
 * which also knows which fields hold a proposal from an import. Categories, price and photos are
 * handed to components of their own, which get the same form or change handler. Nothing is
 * validated here beyond the lengths that the fields allow; the rules are applied when the parent
 * reads the form.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ListRow } from '#/ui/ListRow';
import { NumberField } from '#/ui/NumberField';
import { TextField } from '#/ui/TextField';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import type { ImportField } from '../import/proposal';
import type { Intake } from '../import/use-intake';
import { DescriptionFields, Field } from './DescriptionFields';
import { PhotoField } from './PhotoField';
import { PriceFields } from './PriceFields';
import type { ProductForm } from './product-form';
import type { Photos } from './use-photos';

/** Everything that is told about a product, to be filled in. */
export function ProductFields({
  productId,
  form,
  photos,
  onAddPhotos,
  intake,
}: {
  /** None for a new product. */
  productId?: string;
  form: ProductForm;
  photos: Photos;
  /**
   * Runs when the tile for adding photos is tapped, before the picker opens.
   */
  onAddPhotos: () => void;
  /**
   * Has to be the intake that the import section works with, or the labels wouldn't show what was
   * proposed there.
   */
  intake: Intake;
}) {
  const { t } = useTranslation('beauty');
  // Every field below edits through the intake instead of setting the form directly, so no edit
  // passes it by. A new field should do the same.
  const onChange = intake.edit;
  // Adds the remark to the label only while the intake counts the field as proposed.
  // `DescriptionFields` gets this same function for its three groups.
  const mark = (label: string, field: ImportField) =>
    intake.isProposed(field) ? `${label} · ${t('addProduct.aiImport.result.proposed')}` : label;
  // The count is hidden while the product is out of stock, but its text stays in the form;
  // `readProduct` leaves it out then, so 12 typed before switching off is not stored. The hint on
  // how to use needs two things at once: a notice that asks for a check, and a field that still
  // holds the proposal.
  return (
    <>
      <Field label={t('addProduct.photosLabel')} hint={t('addProduct.photosHint')}>
        <PhotoField photos={photos} onAdd={onAddPhotos} />
      </Field>
      <TextField
        label={mark(t('addProduct.nameLabel'), 'name')}
        placeholder={t('addProduct.namePlaceholder')}
        value={form.name}
        maxLength={150}
        onChangeText={(name) => onChange({ name })}
      />
      <TextField
        label={mark(t('addProduct.brandLabel'), 'brand')}
        placeholder={t('addProduct.brandPlaceholder')}
        value={form.brand}
        maxLength={100}
        onChangeText={(brand) => onChange({ brand })}
      />
      <DescriptionFields of="addProduct" form={form} onChange={onChange} mark={mark} />
      <TextField
        label={mark(t('addProduct.quantityLabel'), 'quantity')}
        placeholder={t('addProduct.quantityPlaceholder')}
        value={form.quantity}
        maxLength={60}
        onChangeText={(quantity) => onChange({ quantity })}
      />
      <ToggleRow
        title={t('addProduct.inStockLabel')}
        value={form.inStock}
        onChange={(inStock) => onChange({ inStock })}
      />
      {form.inStock && (
        <NumberField
          label={t('addProduct.stockQuantityLabel')}
          placeholder={t('addProduct.stockQuantityPlaceholder')}
          maxDigits={6}
          value={form.stock}
          onChangeText={(stock) => onChange({ stock })}
        />
      )}
      <TextField
        multiline
        label={mark(t('addProduct.howToUseLabel'), 'howToUse')}
        placeholder={t('addProduct.howToUsePlaceholder')}
        hint={
          intake.notice?.howToUseNeedsCheck && intake.isProposed('howToUse')
            ? t('addProduct.aiImport.result.howToUseCheck')
            : undefined
        }
        value={form.howToUse}
        maxLength={2000}
        onChangeText={(howToUse) => onChange({ howToUse })}
      />
      <PriceFields form={form} onChange={onChange} />
      <CompositionLink productId={productId} />
      <TextField
        multiline
        label={mark(t('addProduct.descriptionLabel'), 'description')}
        placeholder={t('addProduct.descriptionPlaceholder')}
        value={form.description}
        maxLength={5000}
        onChangeText={(description) => onChange({ description })}
      />
    </>
  );
}

/** The ingredients have a screen of their own, which a new product gets once it is created. */
function CompositionLink({ productId }: { productId?: string }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  // The editor passes on the id from the address, not the one it draws for a new product. The link
  // therefore stays away during the whole creation, even when the product was saved and only its
  // photos failed.
  if (productId) {
    // Pushed on top of the editor and not put in its place, so going back returns to the form.
    return (
      <ListRow
        icon="flask-outline"
        title={t('addProduct.compositionEditLink')}
        subtitle={t('addProduct.compositionEditLinkHint')}
        onPress={() =>
          router.push({ pathname: '/(app)/produit/[id]/composition', params: { id: productId } })
        }
      />
    );
  }
  // Only a notice, with nothing to press: the composition screen is addressed by product id, and
  // the address of this form has none yet.
  return (
    <View style={[styles.later, { borderColor: colors.border }]}>
      <Txt size="sm" weight="semibold">
        {t('addProduct.compositionHintCreateTitle')}
      </Txt>
      <Txt size="sm" color="textSecondary">
        {t('addProduct.compositionHintCreate')}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  later: {
    gap: spacing.xs,
    padding: spacing.md,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.md,
  },
});
