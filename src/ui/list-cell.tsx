/** Phones read the rows in the order in which they are seen, so the list's own cells will do. */
export const ListCell = undefined;
