/*
 * Shows what a product contains and lets the catalog team of the selling Page change it. Additions
 * and removals are first gathered in local state, where they can still be undone, and reach the
 * server together when the save button is pressed. After a save the list is fetched again, and
 * other cached data about the product is marked stale. Everyone else gets the same list without
 * the picker, the remove buttons and the footer.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet } from 'react-native';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { queryClient } from '#/core/query';
import { useRealtimeRefresh } from '#/core/realtime';
import { isCatalogTeam, pageMembershipQuery } from '#/features/pages/manage-access';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { productPageQuery } from '../products';
import { type Addition, changeComposition, compositionQuery } from './composition';
import { IngredientPicker } from './IngredientPicker';
import { IngredientRow } from './IngredientRow';

/**
 * The key remounts everything below when the route moves to another product, so staged changes and
 * the open row of one product never carry over to the next.
 */
export function ProductCompositionScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ForActor key={id}>{(actor) => <Composition productId={id} actor={actor} />}</ForActor>;
}

/** Whether the acting identity is the Page that sells the product, in the hands of its catalog team. */
function useSells(productId: string, actor: ActiveActor): boolean {
  // The id is undefined until this query answers. Testing it before the comparison keeps two
  // missing ids from passing for a match.
  const { data: pageId } = useQuery(productPageQuery(productId));
  const isShop = Boolean(pageId) && actorPageId(actor) === pageId;
  // A hook cannot be called conditionally, so the query is switched off instead. The fallback id
  // is never fetched, because `isShop` is false whenever the page id is missing.
  const { data: membership } = useQuery({
    ...pageMembershipQuery(actor.accountId, pageId ?? ''),
    enabled: isShop,
  });
  // `isShop` is tested again because a query that is switched off can still return a membership
  // from the cache.
  return isShop && isCatalogTeam(membership?.role);
}

function Composition({ productId, actor }: { productId: string; actor: ActiveActor }) {
  const { t } = useTranslation('beauty');
  const isManager = useSells(productId, actor);
  // Shares its cache entry with other users of `compositionQuery`. Its data is undefined until the
  // first answer, and `hasPending` is then undefined too, which below counts as nothing to listen
  // for.
  const query = useQuery(compositionQuery(productId));
  // Staff give a typed name its ingredient, and with it what it risks.
  const hasPending = query.data?.some((row) => row.ingredient_id === null);
  // Listens only while some row still lacks its ingredient. Once a refetch brings the last one,
  // `hasPending` turns false and the list of tables becomes empty.
  useRealtimeRefresh(
    'product-composition',
    hasPending ? [{ table: 'product_ingredients', filter: `product_id=eq.${productId}` }] : [],
    () => void query.refetch(),
  );
  // A single id, so opening one row closes the one that was open.
  const [openId, setOpenId] = useState<string | null>(null);
  // Staged and not yet sent. The objects are later compared by reference, both when one is dropped
  // and after a save, so they must be kept as they are and not copied.
  const [additions, setAdditions] = useState<Addition[]>([]);
  // These are ids of the product's own rows, not of the ingredients they point to.
  const [removedIds, setRemovedIds] = useState<string[]>([]);

  const add = (addition: Addition) => {
    // Case does not count: "Aloe" equals "aloe". A null name gives undefined, which equals no
    // string.
    const isSame = (name: string | null) => name?.toLowerCase() === addition.name.toLowerCase();
    // A staged name blocks a second one. A typed name is also compared with the suggested names
    // already saved, so the same unknown ingredient is not proposed twice.
    const isThere =
      additions.some(({ name }) => isSame(name)) ||
      (!addition.ingredientId && query.data?.some((row) => isSame(row.suggested_name)));
    if (!isThere) setAdditions([...additions, addition]);
  };
  // The function works with the two lists of the render that made it, so what is sent is also
  // exactly what is taken off the state afterwards. If the change is rejected, the lines after it
  // do not run and both lists stay for another try.
  const save = useAction(async () => {
    await changeComposition(productId, removedIds, additions);
    // What was chosen meanwhile is still to be saved.
    setAdditions((all) => all.filter((addition) => !additions.includes(addition)));
    // With [a] being saved and b marked in the meantime, the state holds [a, b] and keeps [b].
    setRemovedIds((all) => all.filter((id) => !removedIds.includes(id)));
    // Awaited, so the action ends once the new list has come in.
    await query.refetch();
    // The key is a prefix: it marks stale the cached queries that begin with it, this composition
    // among them. The action does not wait for them.
    void queryClient.invalidateQueries({ queryKey: ['product', productId] });
  });
  // The FlatList does the scrolling, hence `scrollable={false}`. The picker is given to it as an
  // element; an inline component would be a new type at each render and lose what was typed. Taps
  // are let through while the keyboard is open, so a press on something in the list is not spent
  // on closing it. The empty state also waits until nothing is staged, since a staged addition
  // already shows in the picker.
  return (
    <Screen
      title={t(isManager ? 'productComposition.manageTitle' : 'productComposition.title')}
      onBack={() => goBackOr({ pathname: '/(app)/produit/[id]', params: { id: productId } })}
      scrollable={false}
      footer={
        isManager && (
          <>
            <ErrorTooltip message={save.error} />
            <Button
              title={t('productComposition.saveButton')}
              busy={save.busy}
              disabled={additions.length + removedIds.length === 0}
              onPress={save.run}
            />
          </>
        )
      }
    >
      <Loaded query={query}>
        {(rows) => (
          <FlatList
            data={rows}
            keyExtractor={({ id }) => id}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={styles.list}
            ListHeaderComponent={
              isManager ? (
                <IngredientPicker
                  additions={additions}
                  onAdd={add}
                  onDrop={(dropped) =>
                    setAdditions(additions.filter((addition) => addition !== dropped))
                  }
                />
              ) : null
            }
            ListEmptyComponent={
              additions.length === 0 ? (
                <EmptyState icon="flask-outline" title={t('productComposition.empty')} />
              ) : null
            }
            renderItem={({ item }) => (
              <IngredientRow
                row={item}
                expanded={item.id === openId}
                onToggle={() => setOpenId(item.id === openId ? null : item.id)}
                removed={removedIds.includes(item.id)}
                onRemove={
                  isManager
                    ? () =>
                        setRemovedIds(
                          removedIds.includes(item.id)
                            ? removedIds.filter((id) => id !== item.id)
                            : [...removedIds, item.id],
                        )
                    : undefined
                }
              />
            )}
          />
        )}
      </Loaded>
    </Screen>
  );
}

/**
 * `flexGrow` stretches short content to the height of the list, which gives the empty state the
 * whole space.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingTop: spacing.md, paddingBottom: spacing.lg },
});
