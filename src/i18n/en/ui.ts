/**
 * Four short English texts at one level, without slots to fill.
 */
export default {
  clearSearch: 'Clear search',
  emptyTitle: 'Nothing here yet',
  nextPageFailed: 'The rest could not be loaded.',
  refresh: 'Refresh',
};
