/*
 * Follows a paged list through the removal of a row, from the shortened page to the one read anew.
 */
import { InfiniteQueryObserver } from '@tanstack/react-query';
import { expect, it } from 'vitest';
import { pagesQuery, removeFromPages } from './paging';
import { queryClient } from './query';

it('a list from which a row was removed still leads to its next page', async () => {
  let stored = [1, 2, 3, 4];
  const list = new InfiniteQueryObserver(
    queryClient,
    pagesQuery({
      queryKey: ['numbers'],
      size: 2,
      read: async (first, last) => stored.slice(first, last + 1),
    }),
  );
  const stop = list.subscribe(() => undefined);
  await expect.poll(() => list.getCurrentResult().data?.pages).toEqual([[1, 2]]);
  stored = [1, 3, 4];
  removeFromPages(['numbers'], (row) => row === 2);
  // Filtered at once; with one row for a size of 2, this page would end the list.
  expect(list.getCurrentResult().data?.pages).toEqual([[1]]);
  // Only a query with a subscriber is read again here: places 0 and 1 of [1, 3, 4].
  await expect.poll(() => list.getCurrentResult().data?.pages).toEqual([[1, 3]]);
  expect(list.getCurrentResult().hasNextPage).toBe(true);
  stop();
});
