import { cutText } from './text-length.ts';

// What AI models are asked to answer, as a JSON schema, and the first steps of reading it.

export const text = { type: 'string' };
export const flag = { type: 'boolean' };
export const list = (items: object) => ({ type: 'array', items });
export const oneOf = (values: readonly string[]) => ({ type: 'string', enum: values });
/** Requires every member: models leave out what they may. */
export const object = (properties: Record<string, object>) => ({
  type: 'object',
  properties,
  required: Object.keys(properties),
});

export type Members = Record<string, unknown>;

export const isPlainObject = (value: unknown): value is Members =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The members of an object; none of anything else. */
export const membersOf = (value: unknown): Members => (isPlainObject(value) ? value : {});

export const shorten = (value: string, length: number) =>
  value.length > length ? `${cutText(value, length)}…` : value;
