import { type InfiniteData, infiniteQueryOptions, type QueryKey } from '@tanstack/react-query';
import { queryClient } from './query';

/** The query of a list that is read a page at a time: see `PagedList`. */
export const pagesQuery = <T>({
  queryKey,
  size = 20,
  read,
}: {
  queryKey: QueryKey;
  size?: number;
  /** Reads the rows at these places, both included, as `range` counts them. */
  read: (first: number, last: number) => Promise<T[]>;
}) =>
  infiniteQueryOptions({
    queryKey,
    initialPageParam: 0,
    queryFn: ({ pageParam }) => read(pageParam, pageParam + size - 1),
    // Counted from what is listed, since rows may have been removed from the list meanwhile.
    getNextPageParam: (last, pages) => (last.length < size ? undefined : pages.flat().length),
  });

/**
 * `pagesQuery` for a procedure: hand `page` on to it.
 *
 *     read: async (page) => unwrap(await supabase.rpc('list_things', { p_status: status, ...page })),
 */
export const procedurePages = <T>({
  queryKey,
  size = 20,
  read,
}: {
  queryKey: QueryKey;
  size?: number;
  read: (page: { p_limit: number; p_offset: number }) => Promise<T[]>;
}) => pagesQuery({ queryKey, size, read: (first) => read({ p_limit: size, p_offset: first }) });

/** Changes rows of all paged lists whose keys begin like this, without reading them again. */
export function updateInPages<T>(
  queryKey: QueryKey,
  matches: (row: T) => boolean,
  update: (row: T) => T,
): void {
  queryClient.setQueriesData<InfiniteData<T[]>>(
    { queryKey },
    (data) =>
      data && {
        ...data,
        pages: data.pages.map((page) => page.map((row) => (matches(row) ? update(row) : row))),
      },
  );
}

/** Takes a row that is gone out of all paged lists whose keys begin like this. */
export function removeFromPages<T>(queryKey: QueryKey, isGone: (row: T) => boolean): void {
  queryClient.setQueriesData<InfiniteData<T[]>>(
    { queryKey },
    (data) =>
      data && { ...data, pages: data.pages.map((page) => page.filter((row) => !isGone(row))) },
  );
  // A page that is a row short looks like the last one, until it is read again.
  void queryClient.invalidateQueries({ queryKey });
}
