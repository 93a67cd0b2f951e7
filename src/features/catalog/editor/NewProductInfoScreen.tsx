/*
 * Runs the editor of one product, from the address to the saved record. The address decides
 * between an empty form and a stored product that is fetched first; both end in the same editor,
 * which owns the form, the photos and the id. Edits and import proposals reach the form through
 * the intake. Saving reads the form into columns, writes the product, then its photos, then
 * announces the change and moves on. That order matters, since photos are attached by product id
 * and a retry has to know how far the last attempt came.
 */
import { useQuery } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { sharedChangesSince } from '#/core/changes-since';
import { FormError, humanizeValidationError } from '#/core/errors';
import { CatalogQuotaBlock } from '#/features/pages/components/Quota';
import { isLimitReached } from '#/features/pages/limit-state';
import { useCatalogQuota } from '#/features/pages/quota';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { goBackOr, useMoveOn } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { ErrorState } from '#/ui/states';
import { useAction } from '#/ui/use-action';
import { CatalogTeamGate } from '../components/CatalogTeamGate';
import { ImportSection } from '../import/ImportSection';
import { useIntake } from '../import/use-intake';
import { catalogChanged } from '../shop-products';
import { ProductFields } from './ProductFields';
import { EMPTY_PRODUCT, type ProductForm, productFormOf, readProduct } from './product-form';
import { createProduct, editedProductQuery, setProductPhotos, updateProduct } from './save-product';
import { usePhotos } from './use-photos';

const MAX_PHOTOS = 6;

/**
 * One text for each reason that `readProduct` can give as `promoRefusal`; a new reason needs its
 * line here.
 */
const PROMO_TEXTS = {
  PRICE_REQUIRED: 'addProduct.promoRequiresPriceError',
  PERCENT_INVALID: 'addProduct.promoPercentInvalidError',
  PERCENT_TOO_SMALL: 'addProduct.promoTooSmallError',
  BARRED_NOT_HIGHER: 'addProduct.promoBarredLowerError',
} as const;

const shopRoute = (pageId: string) =>
  ({ pathname: '/(app)/(marketplace)/shop/[id]', params: { id: pageId } }) as const;

/** Creates a product, or changes the one that the address names. */
export function NewProductInfoScreen() {
  // Both ids go into the key of the gate, so another product on the same route mounts a new
  // editor. The editor takes its id, form and starting point once, and would otherwise keep those
  // of the previous product.
  const { id, productId } = useLocalSearchParams<{ id: string; productId?: string }>();
  return (
    <CatalogTeamGate key={`${id} ${productId}`} pageId={id} parent={shopRoute(id)} asPage>
      {productId ? (
        <StoredProduct pageId={id} productId={productId} />
      ) : (
        <ProductEditor pageId={id} start={EMPTY_PRODUCT} storedPhotos={[]} />
      )}
    </CatalogTeamGate>
  );
}

/** The form opens once the product is known: nothing is saved over what was never read. */
function StoredProduct({ pageId, productId }: { pageId: string; productId: string }) {
  const { t } = useTranslation('beauty');
  const query = useQuery(editedProductQuery(pageId, productId));
  // Tested on the data and not on the state of the query, so a later refetch that fails doesn't
  // take the open form away. One that succeeds doesn't reset it either, as `start` counts only on
  // mount.
  if (query.data) {
    return (
      <ProductEditor
        pageId={pageId}
        productId={productId}
        start={productFormOf(query.data)}
        storedPhotos={query.data.product_media.map(({ url }) => url)}
      />
    );
  }
  return (
    <Screen title={t('addProduct.editTitle')} onBack={() => goBackOr(shopRoute(pageId))}>
      <Loaded query={query}>
        {() => <ErrorState message={t('addProduct.loadError')} onRetry={query.refetch} />}
      </Loaded>
    </Screen>
  );
}

function ProductEditor({
  pageId,
  productId,
  start,
  storedPhotos,
}: {
  pageId: string;
  /** None for a new product. */
  productId?: string;
  start: ProductForm;
  storedPhotos: string[];
}) {
  const { t } = useTranslation('beauty');
  const isNew = !productId;
  // A new product gets its id here, before anything is sent, and keeps it over renders. A second
  // attempt thus addresses the same product instead of making another.
  const [id] = useState(() => productId ?? randomUUID());
  const [form, setForm] = useState(start);
  // Set before the request, while `isCreated` waits for its success. Between the two nobody knows
  // whether the product exists, which is why the quota stops blocking as soon as this one is set.
  const [isSent, setSent] = useState(false);
  const [isCreated, setCreated] = useState(false);
  const photos = usePhotos(storedPhotos, MAX_PHOTOS);
  // Merges into the latest form and not the one of this render, so two changes in a row don't undo
  // each other.
  const intake = useIntake(form, (change) => setForm((last) => ({ ...last, ...change })), photos);
  const quota = useCatalogQuota(pageId);

  const navigation = useNavigation();
  const moveOn = useMoveOn();
  // Gives the columns or throws a `FormError` with the text to show. A schema message that
  // humanizes to nothing falls back to the general text.
  const read = () => {
    const product = readProduct(form, pageId);
    if ('columns' in product) return product.columns;
    throw new FormError(
      'promoRefusal' in product
        ? t(PROMO_TEXTS[product.promoRefusal])
        : humanizeValidationError(product.message) || t('addProduct.requiredError'),
    );
  };
  // Made once, with the `read` of the first render, which still sees the form as it was opened:
  // that is what later columns are compared with. Paired columns depend on each other: 15 % off
  // 1000 is stored as 850 and 1000, and neither means much alone.
  const [changes] = useState(() =>
    sharedChangesSince(read, [
      ['price_amount', 'compare_at_price_amount'],
      ['in_stock', 'stock_quantity'],
    ]),
  );
  const write = useAction(async () => {
    // Comes before `setSent`: a form that is refused throws here, with nothing sent.
    const columns = read();
    setSent(true);
    // When the product was created but its photos failed, the next press finds `isCreated` set and
    // updates instead of creating twice.
    if (isNew && !isCreated) {
      await createProduct(pageId, id, columns);
      setCreated(true);
    } else {
      await updateProduct(id, changes(columns));
    }
    try {
      await setProductPhotos(id, await photos.upload(pageId));
    } catch (error) {
      // For a new product the text has to say that the product itself was created, since only the
      // photos are left to retry.
      throw isNew ? new FormError(t('addProduct.photoUploadFailedAfterCreate')) : error;
    }
    void catalogChanged(pageId);
    // The user may have left during the save, and must not be pulled away from where they are now.
    if (navigation.isFocused()) {
      moveOn(isNew ? shopRoute(pageId) : { pathname: '/(app)/produit/[id]', params: { id } });
    }
  });

  // After a failed save the product may exist and fill the quota itself: let the backend decide.
  const isFull = isNew && !isSent && quota !== undefined && isLimitReached(quota.products);

  // Only a full quota, a blank name or a lack of categories disables the button. The other rules
  // are checked on press and shown through `write.error`.
  return (
    <Screen
      title={t(isNew ? 'addProduct.title' : 'addProduct.editTitle')}
      onBack={() => goBackOr(shopRoute(pageId))}
      footer={
        <>
          <ErrorTooltip message={write.error} />
          <Button
            title={t(isNew ? 'addProduct.submitButton' : 'addProduct.editSubmitButton')}
            busy={write.busy}
            disabled={isFull || !form.name.trim() || form.categories.length === 0}
            onPress={() => write.run()}
          />
        </>
      }
    >
      {isNew && (
        <>
          <CatalogQuotaBlock kind="products" quota={quota} pageId={pageId} />
          <ImportSection
            pageId={pageId}
            disabled={isFull || write.busy}
            intake={intake}
            onProposal={write.reset}
          />
        </>
      )}
      <ProductFields
        productId={productId}
        form={form}
        photos={photos}
        onAddPhotos={write.reset}
        intake={intake}
      />
    </Screen>
  );
}
