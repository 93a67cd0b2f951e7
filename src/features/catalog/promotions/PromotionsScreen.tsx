import { useQuery } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, View } from 'react-native';
import { matchesSearch } from '#/core/search-text';
import { QuotaSummary, QuotaWarningBanner } from '#/features/pages/components/Quota';
import { openPagePlans } from '#/features/pages/plans';
import { Button } from '#/ui/Button';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FilterBar } from '#/ui/FilterBar';
import { QueryError } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { LoadingState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useLast } from '#/ui/use-last';
import { CatalogTeamGate } from '../components/CatalogTeamGate';
import { PromotionCard } from './PromotionCard';
import { PromotionFields } from './PromotionFields';
import type { Promotion } from './promotion-form';
import {
  deletePromotion,
  type PagePromotions,
  promotionsQuery,
  switchPromotion,
} from './promotions';

const manageRoute = (id: string) =>
  ({ pathname: '/(app)/page/[id]/manage', params: { id } }) as const;

/** The promo codes of a shop. */
export function PromotionsScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('pages');
  return (
    <CatalogTeamGate
      key={id}
      pageId={id}
      parent={manageRoute(id)}
      refusal={t('promotions.notPermitted')}
    >
      <Promotions pageId={id} />
    </CatalogTeamGate>
  );
}

function Promotions({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery({ ...promotionsQuery(pageId), subscribed: useIsFocused() });
  return (
    <Screen
      title={t('promotions.title')}
      onBack={() => goBackOr(manageRoute(pageId))}
      scrollable={false}
    >
      {query.data ? (
        <PromotionList pageId={pageId} page={query.data} reload={query.refetch} />
      ) : query.error ? (
        <QueryError query={query} message={t('promotions.loadError')} />
      ) : (
        <LoadingState />
      )}
    </Screen>
  );
}

const FILTERS = {
  all: ['ACTIVE', 'DISABLED', 'SUSPENDED', 'EXPIRED'],
  active: ['ACTIVE'],
  inactive: ['DISABLED', 'SUSPENDED'],
  expired: ['EXPIRED'],
} satisfies Record<string, Promotion['status'][]>;
type Filter = keyof typeof FILTERS;

function PromotionList({
  pageId,
  page,
  reload,
}: {
  pageId: string;
  page: PagePromotions;
  reload: () => Promise<unknown>;
}) {
  const { t } = useTranslation('pages');
  const { promotions } = page;
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<Filter>('all');
  const [expandedId, setExpandedId] = useState<string | null>(null);
  // A shop without codes begins with the form.
  const [editing, setEditing] = useState<Promotion | 'new' | null>(
    promotions.length === 0 ? 'new' : null,
  );
  const [deleting, setDeleting] = useState<Promotion | null>(null);
  const askedAbout = useLast(deleting);
  const list = useRef<FlatList>(null);

  // What is asked for here, and not all of the page: why it was refused shows there, too.
  const about = promotions.map(({ id, active }) => [id, active]);
  const toggle = useAction(
    ({ id, active }: Promotion) => switchPromotion(id, !active).finally(reload),
    { about },
  );
  const remove = useAction(
    ({ id }: Promotion) =>
      deletePromotion(id).finally(() => {
        setDeleting(null);
        return reload();
      }),
    { about },
  );

  const shown = promotions.filter(
    ({ code, status }) =>
      matchesSearch(search.trim(), code) &&
      (FILTERS[filter] as Promotion['status'][]).includes(status),
  );
  return (
    <>
      <FlatList
        ref={list}
        data={shown}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
        ListHeaderComponent={
          <View style={styles.header}>
            <Quota pageId={pageId} page={page} />
            <ErrorTooltip message={toggle.error ?? remove.error} />
            {editing && (
              <PromotionFields
                key={editing === 'new' ? 'new' : editing.id}
                pageId={pageId}
                edited={editing === 'new' ? null : editing}
                onCancel={() => setEditing(null)}
                onSaved={() => {
                  // Meanwhile another code may have been opened to be changed.
                  setEditing((now) => (now === editing ? null : now));
                  void reload();
                }}
              />
            )}
            {promotions.length > 0 && (
              <FilterBar<Filter>
                search={search}
                onSearch={setSearch}
                placeholder={t('promotions.searchPlaceholder')}
                active={filter}
                onChange={setFilter}
                choices={[
                  { key: 'all', label: t('promotions.filterAll') },
                  { key: 'active', label: t('promotions.filterActive') },
                  { key: 'inactive', label: t('promotions.filterInactive') },
                  { key: 'expired', label: t('promotions.filterExpired') },
                ]}
              />
            )}
            {!editing && (
              <CreateButton pageId={pageId} page={page} onPress={() => setEditing('new')} />
            )}
          </View>
        }
        ListEmptyComponent={
          editing ? null : (
            <Txt color="textSecondary" center>
              {t(promotions.length === 0 ? 'promotions.empty' : 'promotions.noResults')}
            </Txt>
          )
        }
        renderItem={({ item }) => (
          <PromotionCard
            pageId={pageId}
            promotion={item}
            busy={toggle.busy || remove.busy}
            expanded={item.id === expandedId}
            onExpand={() => setExpandedId(item.id === expandedId ? null : item.id)}
            onSwitch={() => {
              remove.reset();
              void toggle.run(item);
            }}
            onEdit={() => {
              setExpandedId(null);
              // An open form goes on from how the code was when it began.
              setEditing((now) => (now !== 'new' && now?.id === item.id ? now : item));
              // The form is at the top, which may be out of sight.
              list.current?.scrollToOffset({ offset: 0 });
            }}
            onDelete={() => {
              toggle.reset();
              setDeleting(item);
            }}
          />
        )}
      />
      <ConfirmDeleteSheet
        visible={deleting !== null}
        message={t('promotions.deleteConfirm', { code: askedAbout?.code ?? '' })}
        loading={remove.busy}
        onCancel={() => setDeleting(null)}
        onConfirm={() => deleting && remove.run(deleting)}
      />
    </>
  );
}

function Quota({ pageId, page }: { pageId: string; page: PagePromotions }) {
  const { t } = useTranslation('pages');
  const { tier, limit, used_slots: used } = page;
  const suspended = page.promotions.filter(({ status }) => status === 'SUSPENDED').length;
  return (
    <>
      <View>
        <QuotaSummary
          label={t('promotions.quotaLabel', { used, limit })}
          planLabel={t('promotions.planLabel', { plan: t(`followCode.plans.${tier}`) })}
        />
        <Txt size="xs" color="textSecondary">
          {t('promotions.quotaHint')}
        </Txt>
      </View>
      {suspended > 0 && (
        <QuotaWarningBanner
          title={t('promotions.suspendedBannerTitle', { count: suspended })}
          body={t('promotions.suspendedBannerBody', { count: limit, limit })}
          actionLabel={tier === 'BRAND' ? undefined : t('promotions.seePlansButton')}
          onAction={() => openPagePlans(pageId, 'promo_code_limit')}
        />
      )}
    </>
  );
}

function CreateButton({
  pageId,
  page: { promotions, tier, limit, used_slots },
  onPress,
}: {
  pageId: string;
  page: PagePromotions;
  onPress: () => void;
}) {
  const { t } = useTranslation('pages');
  const isFull = used_slots >= limit;
  const isHighest = tier === 'BRAND';
  // The notice about suspended codes leads to the plans already.
  const isToldOfPlans = promotions.some(({ status }) => status === 'SUSPENDED');
  return (
    <View style={styles.create}>
      <Button
        icon="add"
        title={t('promotions.addButtonLabel')}
        disabled={isFull}
        onPress={onPress}
      />
      {isFull && (
        <Txt size="sm" color="textSecondary">
          {t(isHighest ? 'promotions.createLimitReachedMax' : 'promotions.createLimitReached', {
            count: limit,
          })}
        </Txt>
      )}
      {isFull && !isHighest && !isToldOfPlans && (
        <Button
          compact
          kind="secondary"
          title={t('promotions.seePlansButton')}
          onPress={() => openPagePlans(pageId, 'promo_code_limit')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingHorizontal: spacing.md, paddingBottom: spacing.lg },
  header: { gap: 12, paddingVertical: spacing.md },
  create: { gap: spacing.sm },
});
