const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** Whether a text is an id as the backend makes them. */
export const isId = (value: unknown): value is string =>
  typeof value === 'string' && UUID.test(value);
