/*
 * Draws a list that shows matches for the typed text or, while too little is typed, rows to browse
 * page by page. The text passes through a debounce into the caller's search, and found and browsed
 * rows end up in the same paged list. Callers supply the queries, labels and select handler, and
 * the optional ones they pass decide whether order chips, suspended rows and a load button appear.
 * Text and order are state of the list itself, so browsing comes back in the chosen order once the
 * field is cleared.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Chip } from '#/ui/Chip';
import { Icon } from '#/ui/Icon';
import { QueryError } from '#/ui/Loaded';
import { PagedList, type PagedListProps } from '#/ui/PagedList';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { AdminBackButton } from '../kit/AdminBackButton';
import { DASHBOARD_MAX_WIDTH, ListRow } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import {
  type AdminSearchRow,
  type BrowseOrder,
  listAdminAccountsPage,
  type searchAdminAccounts,
} from './search';

type RowsQuery = ReturnType<typeof searchAdminAccounts>;
type BrowseQuery = ReturnType<typeof listAdminAccountsPage>;

interface Props {
  placeholder: string;
  /**
   * Shown only when a search has no rows; while nothing is searched, an empty view takes its
   * place.
   */
  emptyText: string;
  /** From how many characters on something is searched. */
  minQueryLength?: number;
  /** One of the searches in `search.ts`, or a query of that form. */
  search: (query: string) => RowsQuery;
  onSelect: (row: AdminSearchRow) => void;
  backButton?: boolean;
  /** Above the search, such as counters. */
  header?: ReactNode;
  /** After the rows. */
  footer?: ReactNode;
  /** What is listed as long as nothing is searched, a page at a time. */
  browseLoad?: (order: BrowseOrder) => BrowseQuery;
  /**
   * Needed together with `browseLoad`: with one of the two missing, no chips, browsed rows or load
   * button are shown.
   */
  browseLabels?: { recent: string; name: string; loadMore: string };
  /** Who is suspended now, above what is browsed. */
  loadSuspended?: () => RowsQuery;
  /**
   * Needed together with `loadSuspended`, or the section is left out.
   */
  suspendedTitle?: string;
}

/** Finds accounts, Pages or contents: every search and every choice of one in the console. */
export function AdminSearchList({
  placeholder,
  emptyText,
  minQueryLength = 2,
  search,
  onSelect,
  backButton,
  header,
  footer,
  browseLoad,
  browseLabels,
  loadSuspended,
  suspendedTitle,
}: Props) {
  const [typed, setTyped] = useState('');
  const [order, setOrder] = useState<BrowseOrder>('RECENT');
  // Spaces around the text don't count: with a minimum of 2, " a " has length 1 and the list keeps
  // browsing.
  const isSearch = typed.trim().length >= minQueryLength;
  const results = useResults(search, typed, isSearch);
  // A hook has to run on each render, so without `browseLoad` the accounts query fills in as
  // options and `enabled` keeps it from loading. It is not disabled during a search, so the loaded
  // pages are still there afterwards.
  const browsed = useInfiniteQuery({
    ...(browseLoad ?? listAdminAccountsPage)(order),
    enabled: !!browseLoad,
  });
  // Testing both props here also lets TypeScript treat `browseLabels` as defined wherever
  // `canBrowse` holds.
  const canBrowse = !isSearch && !!browseLoad && !!browseLabels;

  let rows: Pick<PagedListProps<AdminSearchRow>, 'query' | 'items'>;
  // Three cases: a search, browsing, or neither. The last hands over an empty result without an
  // error, so the list shows just its header and footer instead of waiting for a search that is
  // disabled.
  if (isSearch) rows = { query: results, items: results.data ?? [] };
  else if (canBrowse) {
    // Not by itself, as it is scrolled: its end has a button.
    const query = { ...browsed, hasNextPage: false };
    // Each page is an array of rows, so flattening two pages of 10 gives one list of 20. Before
    // the first page arrives the list is empty.
    rows = { query, items: browsed.data?.pages.flat() ?? [] };
  } else rows = { query: { ...results, data: [], error: null }, items: [] };

  return (
    <View style={styles.column}>
      {backButton && <AdminBackButton />}
      <PagedList
        {...rows}
        keyOf={(row) => row.id}
        renderItem={(row) => <ResultRow row={row} onSelect={onSelect} />}
        header={
          <View style={styles.header}>
            {header}
            <SearchField
              value={typed}
              onChange={setTyped}
              placeholder={placeholder}
              autoCapitalize="none"
            />
            {canBrowse && (
              <View style={styles.chips}>
                <Chip
                  label={browseLabels.recent}
                  selected={order === 'RECENT'}
                  onPress={() => setOrder('RECENT')}
                />
                <Chip
                  label={browseLabels.name}
                  selected={order === 'NAME'}
                  onPress={() => setOrder('NAME')}
                />
              </View>
            )}
            {!isSearch && loadSuspended && suspendedTitle && (
              <Suspended title={suspendedTitle} load={loadSuspended} onSelect={onSelect} />
            )}
          </View>
        }
        empty={isSearch ? <EmptyState icon="search-outline" title={emptyText} /> : <View />}
        footer={
          <View style={styles.footer}>
            {footer}
            {canBrowse && browsed.hasNextPage && !browsed.isFetchNextPageError && (
              <Button
                kind="secondary"
                title={browseLabels.loadMore}
                busy={browsed.isFetchingNextPage}
                onPress={() => browsed.fetchNextPage()}
              />
            )}
          </View>
        }
      />
    </View>
  );
}

/** What was found for the typed text. Until that is known, what was found for its beginning stays. */
function useResults(search: Props['search'], typed: string, isSearch: boolean) {
  // Lags behind the field while someone is typing, so a request isn't sent for each keystroke.
  const text = useDebouncedText(typed);
  // False between a keystroke and the end of the delay. With "anna" in the field and "ann" still
  // in `text`, the query is off and its data is not taken as the answer.
  const isSettled = text === typed.trim();
  const { data, error, refetch, isFetching } = useQuery({
    ...search(text),
    enabled: isSearch && isSettled,
  });
  // The last settled rows, shown while the next answer is on its way so that the list doesn't go
  // blank between keystrokes.
  const [kept, setKept] = useState<AdminSearchRow[]>();
  const found = isSettled ? data : undefined;
  // Both setters run during rendering, which React allows for a component's own state if a
  // condition ends the repetition. Dropping the rows here keeps a later search from starting with
  // those of an earlier one.
  if (!isSearch && kept) setKept(undefined);
  // Compared by reference: once `kept` is the same array the condition is false. Without that test
  // each render would set state again and never finish.
  if (isSearch && found && found !== kept) setKept(found);
  const failed = isSettled && error;
  // A failure hides the kept rows too, so that the error isn't covered by older matches. An error
  // of a text that is no longer in the field is ignored.
  return { data: failed ? undefined : (found ?? kept), error: failed || null, refetch, isFetching };
}

function Suspended({
  title,
  load,
  onSelect,
}: {
  title: string;
  load: () => RowsQuery;
  onSelect: Props['onSelect'];
}) {
  const colors = useColors();
  const query = useQuery(load());
  // Stays hidden while loading and when nobody is suspended. A first load that fails gets past
  // this line, so its error shows under the heading; rows from an earlier load stay if a refresh
  // fails.
  if (!query.error && !query.data?.length) return null;
  return (
    <View style={styles.suspended}>
      <View style={styles.heading}>
        <Icon name="alert-circle-outline" size={iconSize.sm} color={colors.danger} />
        <Txt heading={2} size="sm" weight="bold" color="danger" style={styles.capitals}>
          {title}
        </Txt>
      </View>
      {query.data?.map((row) => (
        <ResultRow key={row.id} row={row} onSelect={onSelect} danger />
      ))}
      {!query.data && <QueryError query={query} />}
    </View>
  );
}

function ResultRow({
  row,
  onSelect,
  danger,
}: {
  row: AdminSearchRow;
  onSelect: Props['onSelect'];
  danger?: boolean;
}) {
  const colors = useColors();
  const { id, title, subtitle, avatarUri } = row;
  return (
    <ListRow
      title={title}
      subtitle={subtitle}
      avatar={{ name: title, seed: id, uri: avatarUri, size: 40 }}
      onPress={() => onSelect(row)}
      style={[
        styles.row,
        { backgroundColor: colors.surface, borderColor: danger ? colors.danger : colors.border },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  column: { flex: 1, width: '100%', maxWidth: DASHBOARD_MAX_WIDTH, alignSelf: 'center' },
  header: { gap: spacing.md, paddingVertical: spacing.md },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  footer: { gap: spacing.md, paddingTop: spacing.sm },
  suspended: { gap: spacing.xs },
  heading: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  capitals: { textTransform: 'uppercase' },
  row: { borderWidth: 1, paddingHorizontal: 12, marginBottom: spacing.sm },
});
