/**
 * Supplies short French texts for searching, empty content, failed further loading and refreshing.
 */
export default {
  clearSearch: 'Effacer la recherche',
  emptyTitle: 'Rien à afficher pour l’instant',
  nextPageFailed: 'La suite n’a pas pu être chargée.',
  refresh: 'Actualiser',
};
