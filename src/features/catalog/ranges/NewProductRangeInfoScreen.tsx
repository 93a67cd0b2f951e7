import { useQuery } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { sharedChangesSince } from '#/core/changes-since';
import { checked } from '#/core/checked';
import { CatalogQuotaBlock } from '#/features/pages/components/Quota';
import { isLimitReached } from '#/features/pages/limit-state';
import { useCatalogQuota } from '#/features/pages/quota';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { goBackOr, useMoveOn } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { centeredTouchTarget } from '#/ui/touch';
import { useAction } from '#/ui/use-action';
import { CatalogTeamGate } from '../components/CatalogTeamGate';
import { DescriptionFields, Field } from '../editor/DescriptionFields';
import { describedBy, NOTHING_DESCRIBED, storedCategories } from '../editor/described';
import { PhotoField } from '../editor/PhotoField';
import { usePhotos } from '../editor/use-photos';
import { createProductRangeSchema } from '../product-schema';
import { catalogChanged } from '../shop-products';
import { ProductPicker } from './ProductPicker';
import { type ProductRange, type RangeColumns, rangeEditorQuery, saveRange } from './ranges';

const rangesRoute = (id: string) =>
  ({ pathname: '/(app)/page/[id]/manage/ranges', params: { id } }) as const;

/** Creates a range, or changes the one that the address names. */
export function NewProductRangeInfoScreen() {
  const { id, rangeId } = useLocalSearchParams<{ id: string; rangeId?: string }>();
  return (
    <CatalogTeamGate key={`${id} ${rangeId}`} pageId={id} parent={rangesRoute(id)} asPage>
      <Start pageId={id} rangeId={rangeId} />
    </CatalogTeamGate>
  );
}

/** The form opens once the range is known: nothing is saved over what was never read. */
function Start({ pageId, rangeId }: { pageId: string; rangeId?: string }) {
  const { t } = useTranslation('beauty');
  const query = useQuery(rangeEditorQuery(pageId, rangeId));
  const start = query.data;
  if (start && (start.range || !rangeId)) return <RangeEditor pageId={pageId} {...start} />;
  return (
    <Screen
      title={t(rangeId ? 'addRange.editTitle' : 'addRange.title')}
      onBack={() => goBackOr(rangesRoute(pageId))}
    >
      <Loaded query={query}>
        {() => <EmptyState icon="albums-outline" title={t('addRange.notFound')} />}
      </Loaded>
    </Screen>
  );
}

function RangeEditor({
  pageId,
  range,
  maxPhotos,
}: {
  pageId: string;
  /** None for a new one. */
  range: ProductRange | null;
  maxPhotos: number;
}) {
  const { t } = useTranslation('beauty');
  const isNew = range === null;
  const [id] = useState(() => range?.id ?? randomUUID());
  const [form, setForm] = useState(() => (range ? describedBy(range) : NOTHING_DESCRIBED));
  const change = (values: Partial<typeof form>) => setForm((last) => ({ ...last, ...values }));
  const [storedIds] = useState(
    () => range?.product_range_items.flatMap(({ products }) => products?.id ?? []) ?? [],
  );
  const [productIds, setProductIds] = useState(storedIds);
  // Taken out of the choice, though an earlier save may have stored them.
  const [droppedIds, setDroppedIds] = useState<string[]>([]);
  const choose = (ids: string[]) => {
    setDroppedIds([...droppedIds, ...productIds].filter((id) => !ids.includes(id)));
    setProductIds(ids);
  };
  const photos = usePhotos(range?.product_range_media.map(({ url }) => url) ?? [], maxPhotos);
  const quota = useCatalogQuota(pageId);

  const navigation = useNavigation();
  const moveOn = useMoveOn();
  const read = (): RangeColumns => {
    const typed = checked(
      createProductRangeSchema,
      { ...form, pageId, productIds, categories: storedCategories(form) },
      t('addRange.requiredError'),
    );
    return {
      name: typed.name,
      brand: typed.brand || null,
      categories: typed.categories ?? [],
      skin_types: typed.skinTypes ?? [],
      age_groups: typed.ageGroups ?? [],
      description: typed.description || null,
    };
  };
  const [changes] = useState(() => sharedChangesSince(read));
  const [isSent, setSent] = useState(false);
  const write = useAction(async () => {
    const { change, known } = changes(read());
    setSent(true);
    await saveRange(
      { change: { ...change, id, page_id: pageId }, known },
      { ids: productIds, known: [...storedIds, ...droppedIds] },
      await photos.upload(pageId),
    );
    void catalogChanged(pageId);
    if (navigation.isFocused()) moveOn(rangesRoute(pageId));
  });
  // After a failed save the range may exist and fill the quota itself: let the backend decide.
  const isFull = isNew && !isSent && quota !== undefined && isLimitReached(quota.ranges);

  return (
    <Screen
      title={t(isNew ? 'addRange.title' : 'addRange.editTitle')}
      onBack={() => goBackOr(rangesRoute(pageId))}
      footer={
        <>
          <ErrorTooltip message={write.error} />
          <Button
            title={t(isNew ? 'addRange.submitButton' : 'addRange.editSubmitButton')}
            busy={write.busy}
            disabled={isFull || !form.name.trim() || productIds.length === 0}
            onPress={() => write.run()}
          />
        </>
      }
    >
      {isNew && <CatalogQuotaBlock kind="ranges" quota={quota} pageId={pageId} />}
      <Field
        label={t('addRange.photosLabel')}
        hint={maxPhotos > 1 ? t('addRange.photosHintPremium') : undefined}
      >
        {maxPhotos === 1 && (
          <Tap
            role="link"
            onPress={() =>
              router.push({ pathname: '/(app)/(billing)/plans', params: { for: 'page', pageId } })
            }
            style={centeredTouchTarget}
          >
            <Txt size="xs" color="textSecondary" style={{ textDecorationLine: 'underline' }}>
              {t('addRange.photosHintFree')}
            </Txt>
          </Tap>
        )}
        <PhotoField photos={photos} onAdd={write.reset} />
      </Field>
      <TextField
        label={t('addRange.nameLabel')}
        placeholder={t('addRange.namePlaceholder')}
        value={form.name}
        maxLength={150}
        onChangeText={(name) => change({ name })}
      />
      <TextField
        label={t('addRange.brandLabel')}
        placeholder={t('addRange.brandPlaceholder')}
        value={form.brand}
        maxLength={100}
        onChangeText={(brand) => change({ brand })}
      />
      <DescriptionFields of="addRange" form={form} onChange={change} />
      <TextField
        multiline
        label={t('addRange.descriptionLabel')}
        placeholder={t('addRange.descriptionPlaceholder')}
        value={form.description}
        maxLength={5000}
        onChangeText={(description) => change({ description })}
      />
      <Field label={t('addRange.productsLabel')} hint={t('addRange.productsHint')}>
        <ProductPicker pageId={pageId} chosenIds={productIds} onChange={choose} />
      </Field>
    </Screen>
  );
}
