/** For a button beside a field: pressed, it leaves the field its focus, and phones their keyboard open. */
export const keepFocus = {
  onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault(),
};
