/** Phones read a list in the order in which it is seen: its own cells do. */
export const ListCell = undefined;
