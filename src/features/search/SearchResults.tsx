/*
 * Runs a query for each kind of result and draws what comes back. SearchResults asks for the
 * wanted sections through useSection, then picks between one state for the whole screen and a list
 * of sections. SectionResults draws the rows of a section with its own retry or load-more button,
 * and ResultRow opens the result's route when pressed. The cached pages of the queries are the
 * only state.
 */
import { type UseInfiniteQueryResult, useInfiniteQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { PremiumBadge } from '#/ui/badges';
import { ListRow } from '#/ui/ListRow';
import { Notice } from '#/ui/Notice';
import { EmptyState, ErrorState, LoadingState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { MIN_QUERY, type SearchResult, type Section, searchQuery } from './search';

type Advanced = Parameters<typeof searchQuery>[2];
type SectionQuery = Pick<
  UseInfiniteQueryResult,
  'error' | 'refetch' | 'hasNextPage' | 'fetchNextPage' | 'isFetching' | 'isFetchingNextPage'
> & { results: SearchResult[] };

function useSection(section: Section, query: string, advanced?: Advanced): SectionQuery {
  const answer = useInfiniteQuery({
    ...searchQuery(section, query, advanced),
    enabled: query.length >= MIN_QUERY,
  });
  // Joins the pages loaded so far into one list. Before the first reply there is no data, so the
  // list is empty, not undefined.
  return { ...answer, results: answer.data?.pages.flatMap(({ results }) => results) ?? [] };
}

/**
 * Also true of a section that is still loading, has failed or was not asked for, so callers look
 * at isFetching and error as well.
 */
const isEmpty = ({ results }: SectionQuery) => results.length === 0;

/** What a search has found, section by section, as the replies come. */
export function SearchResults({
  typed,
  query,
  sections,
  advanced,
}: {
  typed: string;
  /** The typed text once it has settled. */
  query: string;
  sections: readonly Section[];
  advanced: Advanced;
}) {
  const { t } = useTranslation('common');
  const asked = (section: Section) => (sections.includes(section) ? query : '');
  // Hooks must run in the same number and order on each render, so all five are called even for
  // sections that are not wanted; asked() keeps those disabled.
  const found: Record<Section, SectionQuery> = {
    accounts: useSection('accounts', asked('accounts')),
    pages: useSection('pages', asked('pages')),
    products: useSection('products', asked('products'), advanced),
    posts: useSection('posts', asked('posts')),
    ingredients: useSection('ingredients', asked('ingredients')),
  };

  // Tests the typed text, not the settled one, so that deleting down to one letter clears old
  // results at once. It has to stay below the hooks.
  if (typed.length < MIN_QUERY) {
    return <EmptyState icon="search-outline" title={t('search.startTyping')} />;
  }
  const failed = sections.filter((section) => found[section].error);
  if (sections.every((section) => isEmpty(found[section]))) {
    // While the typed text is ahead of the settled one, the empty result belongs to the older
    // text: with "cre" typed and "cr" settled, this shows loading, not "no results".
    const isComing = typed !== query || sections.some((section) => found[section].isFetching);
    if (isComing) return <LoadingState />;
    if (failed.length === 0) {
      return <EmptyState icon="search-outline" title={t('search.noResults')} />;
    }
    // Without a connection all sections fail for the same reason.
    if (failed.length === sections.length) {
      const retry = () => failed.forEach((section) => void found[section].refetch());
      return <ErrorState error={found[failed[0]!].error} onRetry={retry} />;
    }
  }
  // Keeps the order of the sections and drops those with neither rows nor an error. If one of
  // three fails and the others find nothing, the failed one alone is shown, with its retry.
  const shown = sections.filter((section) => !isEmpty(found[section]) || failed.includes(section));
  return shown.map((section) => (
    <SectionResults key={section} title={t(`search.${section}`)} query={found[section]} />
  ));
}

/**
 * An error takes the place of the load-more button. Retry refetches when there are no rows yet;
 * otherwise it asks for the next page and keeps the rows already there.
 */
function SectionResults({ title, query }: { title: string; query: SectionQuery }) {
  const { t } = useTranslation('common');
  return (
    <View>
      <Txt heading={2} weight="semibold" style={styles.title}>
        {title}
      </Txt>
      {query.results.map((result) => (
        <ResultRow key={result.id} result={result} />
      ))}
      {query.error ? (
        <Notice tone="danger" text={t('search.sectionError')}>
          <Button
            compact
            kind="ghost"
            title={t('search.retry')}
            busy={query.isFetching}
            onPress={() => (isEmpty(query) ? query.refetch() : query.fetchNextPage())}
          />
        </Notice>
      ) : (
        query.hasNextPage && (
          <Button
            kind="ghost"
            title={t('search.loadMore')}
            busy={query.isFetchingNextPage}
            onPress={() => !query.isFetching && query.fetchNextPage()}
          />
        )
      )}
    </View>
  );
}

function ResultRow({ result }: { result: SearchResult }) {
  const { t } = useTranslation('pages');
  const { id, label, sublabel, category, avatar, icon, route } = result;
  // A category wins over the sublabel. An undefined avatar means that the row has none, while null
  // still passes the name and the seed for a person or Page without a photo.
  return (
    <ListRow
      title={label}
      titleLines={2}
      subtitle={category ? t(`createPage.categories.${category}`) : (sublabel ?? undefined)}
      avatar={avatar === undefined ? undefined : { uri: avatar, name: label, seed: id }}
      icon={icon}
      badge={result.isPremium && <PremiumBadge />}
      onPress={() => router.push(route)}
    />
  );
}

const styles = StyleSheet.create({ title: { paddingVertical: 4 } });
