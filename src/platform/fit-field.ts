/** Phones fit a field to its text by themselves. */
export const fitField = (_field: unknown): void => undefined;
