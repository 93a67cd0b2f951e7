import { type InfiniteData, useInfiniteQuery } from '@tanstack/react-query';
import { type pagesQuery, updateInPages } from '#/core/paging';

/**
 * A paged list with its rows at hand. `list` goes to `PagedList`, which loads further pages, and shows
 * what is coming, what failed and that nothing was found.
 */
export function usePagedList<T extends object>(options: ReturnType<typeof pagesQuery<T>>) {
  const query = useInfiniteQuery(options);
  const pages = (query.data as InfiniteData<T[]> | undefined)?.pages;
  const rows = pages?.flat() ?? [];
  const first: { total_count?: number } | undefined = rows[0];
  return {
    list: { query, items: rows },
    rows,
    /** How many rows there are in all, where the procedure counts them. */
    total: first?.total_count ?? rows.length,
    loading: query.isPending,
    failed: query.isError,
    refresh: query.refetch,
    /** Shows a change that was just saved, without reading the list again. */
    updateRow: (matches: (row: T) => boolean, update: (row: T) => T) =>
      updateInPages(options.queryKey, matches, update),
  };
}
