/*
 * Lists follows page by page from the query options it is given, so the caller decides whose list
 * it is and what an empty one looks like. leaveFollows is the matching way out.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import type { ReactElement } from 'react';
import { pageRoute } from '#/core/author-route';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { AuthorRow } from '../components/AuthorRow';
import type { followersQuery } from './follows';

export function FollowList({
  query: options,
  empty,
}: {
  query: ReturnType<typeof followersQuery>;
  empty: ReactElement;
}) {
  // Before the first page arrives there is no data, and the list gets an empty array. Afterwards
  // the pages are joined in order: two pages of 20 make 40 items.
  const query = useInfiniteQuery(options);
  return (
    <PagedList
      query={query}
      items={query.data?.pages.flat() ?? []}
      keyOf={({ id }) => id}
      renderItem={({ ref, author }) => <AuthorRow of={ref} author={author} />}
      empty={empty}
    />
  );
}

/** Goes back to the Page or profile whose list this is. */
export const leaveFollows = (pageId?: string) =>
  goBackOr(pageId ? pageRoute(pageId) : '/(app)/(me)/profile');
