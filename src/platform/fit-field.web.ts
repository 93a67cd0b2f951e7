const FITS_BY_ITSELF = typeof CSS !== 'undefined' && CSS.supports('field-sizing', 'content');

/** Makes a text field as high as its text, within its style's limits, where the browser can't (Safari, Firefox). */
export function fitField(field: unknown): void {
  if (FITS_BY_ITSELF || !(field instanceof HTMLTextAreaElement)) return;
  field.style.height = '0';
  field.style.height = `${field.scrollHeight}px`;
}
