/** For a button beside a field: on phones a press leaves the field its focus anyway. */
export const keepFocus = {};
