/*
 * Shows staff the ingredient names that wait for a decision and the catalog, as two searchable
 * tabs, or one entry of either. The address decides which: a press on a row pushes the same route
 * with a name or an ingredient id, and the screen then renders that entry in place of the lists.
 * The tab and both searches are state of the lists, while an entry gets what it needs from the
 * address alone.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { Button } from '#/ui/Button';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { AdminTabBar } from '../kit/AdminTabBar';
import { ListRow, Pill } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import { usePagedList } from '../kit/use-paged-list';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { CatalogIngredient } from './CatalogIngredient';
import { catalogQuery, pendingNamesQuery } from './ingredients';
import { PendingName } from './PendingName';

/**
 * The lists and their entries share this address; only the parameters tell them apart.
 */
const ROUTE = '/(admin)/beauty/ingredients';
/**
 * Serves both the back button and PendingName, with the plain lists as the place to fall back on.
 */
const close = () => goBackOr(ROUTE);

/** The lists, or one of their entries where the address names it: it then lies above the lists. */
export function AdminPendingIngredientsScreen() {
  const { t } = useTranslation('screens');
  // A name wins over an ingredient where both are given, and an empty one counts as absent. Each
  // is also the key of what it opens, so another name or id mounts a fresh entry instead of
  // keeping the state of the one before.
  const { name, ingredient } = useLocalSearchParams<{ name?: string; ingredient?: string }>();
  return (
    <AdminSidebarShell
      activeKey="pendingIngredients"
      title={t('SCREEN-235.title')}
      subtitle={name || ingredient ? undefined : t('SCREEN-235.description')}
    >
      {name ? (
        <Panel>
          <PendingName key={name} name={name} onClose={close} />
        </Panel>
      ) : ingredient ? (
        <Panel>
          <CatalogIngredient key={ingredient} id={ingredient} />
        </Panel>
      ) : (
        <Lists />
      )}
    </AdminSidebarShell>
  );
}

/**
 * Frames an opened entry with the way back above it. Taps are handled while the keyboard is open;
 * otherwise the first press on a button would only close the keyboard.
 */
function Panel({ children }: { children: ReactNode }) {
  const { t } = useTranslation('admin');
  return (
    <CenteredContainer keyboardShouldPersistTaps="handled" contentContainerStyle={styles.panel}>
      <Button
        compact
        kind="ghost"
        icon="arrow-back"
        title={t('pendingIngredients.backToList')}
        onPress={close}
        style={styles.back}
      />
      {children}
    </CenteredContainer>
  );
}

function Lists() {
  // Keys without a prefix are looked up in the first namespace, "admin"; the title needs
  // "screens:" before it.
  const { t } = useTranslation(['admin', 'screens']);
  const [tab, setTab] = useState<'PENDING' | 'CATALOG'>('PENDING');
  // Both searches are held here and not in the lists, because changing the tab unmounts the list
  // that was shown. Each text is still there when its tab is opened again.
  const [pendingSearch, searchPending] = useState('');
  const [catalogSearch, searchCatalog] = useState('');
  return (
    <>
      <AdminTabBar
        value={tab}
        onChange={setTab}
        tabs={[
          { key: 'PENDING', label: t('screens:SCREEN-235.title') },
          { key: 'CATALOG', label: t('pendingIngredients.catalogTab.title') },
        ]}
      />
      {tab === 'PENDING' ? (
        <PendingList search={pendingSearch} onSearch={searchPending} />
      ) : (
        <CatalogList search={catalogSearch} onSearch={searchCatalog} />
      )}
    </>
  );
}

/**
 * The text is owned by Lists; a list only shows it and reports what is typed.
 */
interface Searched {
  search: string;
  onSearch: (text: string) => void;
}

function PendingList({ search, onSearch }: Searched) {
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients' });
  // The field shows each keystroke at once, while the query gets the debounced text, so a word
  // typed quickly does not ask the server once per letter.
  const { list, refresh } = usePagedList(pendingNamesQuery(useDebouncedText(search)));
  // Pending names and their product counts change as products do, so the list is read again when
  // this table changes.
  useRealtimeRefresh(
    'admin-pending-ingredients',
    [{ table: 'product_ingredients' }],
    () => void refresh(),
  );
  // A row is known by its name, which serves as its key here and as the parameter that opens it.
  return (
    <PagedList
      {...list}
      keyOf={(row) => row.suggested_name}
      header={<Search value={search} onChange={onSearch} placeholder={t('searchPlaceholder')} />}
      empty={<EmptyState icon="flask-outline" title={t('empty')} />}
      renderItem={({ suggested_name: name, product_count, first_seen_at }) => {
        // Needed twice: the label read aloud is the same on each row, so the hint has to carry the
        // name and this count.
        const count = t('productCount', { count: product_count });
        return (
          <ListRow
            icon="flask-outline"
            title={name}
            subtitle={count}
            trailing={first_seen_at && <RelativeTime iso={first_seen_at} />}
            accessibilityLabel={t('openLabel')}
            accessibilityHint={`${name}, ${count}`}
            // The router decodes what it reads from an address twice: "10%30ml" would come out as "100ml".
            onPress={() =>
              router.push({ pathname: ROUTE, params: { name: encodeURIComponent(name) } })
            }
          />
        );
      }}
    />
  );
}

/**
 * Rows open by id, which needs no encoding of its own, unlike a typed name. Only the levels RED
 * and ORANGE get a pill; for another level, or none, the trailing place stays empty.
 */
function CatalogList({ search, onSearch }: Searched) {
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients' });
  // Only the list is taken from the hook: this tab listens to no table, unlike the pending names.
  const { list } = usePagedList(catalogQuery(useDebouncedText(search)));
  return (
    <PagedList
      {...list}
      keyOf={({ id }) => id}
      header={
        <Search
          value={search}
          onChange={onSearch}
          placeholder={t('catalogTab.searchPlaceholder')}
        />
      }
      empty={<EmptyState icon="flask-outline" title={t('catalogTab.empty')} />}
      renderItem={({ id, inci_name, common_names, worst_risk_level: level }) => (
        <ListRow
          icon="leaf-outline"
          title={inci_name}
          subtitle={common_names.join(', ')}
          trailing={
            (level === 'RED' || level === 'ORANGE') && (
              <View>
                <Pill
                  label={t(`createSection.riskLevel.${level}`)}
                  tone={level === 'RED' ? 'danger' : 'warning'}
                />
              </View>
            )
          }
          onPress={() => router.push({ pathname: ROUTE, params: { ingredient: id } })}
        />
      )}
    />
  );
}

/**
 * Heads both lists. Capitals are not forced on the first letter, so a name is searched as it was
 * typed.
 */
const Search = (field: {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
}) => (
  <View style={styles.search}>
    <SearchField autoCapitalize="none" {...field} />
  </View>
);

const styles = StyleSheet.create({
  panel: { gap: spacing.md, padding: spacing.md },
  back: { alignSelf: 'flex-start' },
  search: { paddingVertical: spacing.md },
});
