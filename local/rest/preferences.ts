/*
 * Reads two request headers: `Prefer` into the preferences and `Accept` into the form of the
 * response. They differ in strictness: an unknown preference is dropped silently, while an
 * `Accept` header without a known media type is refused with 406.
 */
import { RestError } from './errors.ts';

export interface Preferences {
  returns?: 'representation' | 'minimal';
  count?: 'exact' | 'planned' | 'estimated';
  resolution?: 'merge-duplicates' | 'ignore-duplicates';
  missingAsDefault: boolean;
  maxAffected?: number;
}

export function preferencesOf(headers: Headers): Preferences {
  const preferred = (headers.get('prefer') ?? '').split(',').map((each) => each.trim().split('='));
  // `return=minimal, count=exact` becomes two entries; if a name is given twice, the last one
  // wins.
  const given = new Map(preferred.map(([name = '', value = '']) => [name, value]));
  const oneOf = <T extends string>(name: string, ...values: T[]) =>
    values.find((value) => value === given.get(name));
  // Counts just together with `handling=strict` and as one to nine digits. `max-affected=0` is
  // kept as 0, because the text "0" is truthy.
  const maxAffected = given.get('max-affected');
  return {
    returns: oneOf('return', 'representation', 'minimal'),
    count: oneOf('count', 'exact', 'planned', 'estimated'),
    resolution: oneOf('resolution', 'merge-duplicates', 'ignore-duplicates'),
    missingAsDefault: given.get('missing') === 'default',
    maxAffected:
      given.get('handling') === 'strict' && maxAffected && /^\d{1,9}$/.test(maxAffected)
        ? Number(maxAffected)
        : undefined,
  };
}

/** The form of the response that the caller accepts. */
export interface Format {
  single: boolean;
  stripNulls: boolean;
  type: string;
}

const FORMATS = /application\/(json|\*|vnd\.pgrst\.(object|array)(\+json)?)|\*\/\*/;

export function formatOf(headers: Headers): Format {
  const accept = headers.get('accept') ?? '*/*';
  // The first known type in the header wins; weights such as `q=0.5` are not looked at. `shape` is
  // undefined for plain JSON and for wildcards.
  const [found, , shape] = accept.match(FORMATS) ?? [];
  if (!found) {
    throw new RestError(406, {
      code: 'PGRST107',
      message: `None of these media types are available: ${accept}`,
    });
  }
  const type = shape ? `application/vnd.pgrst.${shape}+json` : 'application/json';
  // Nulls are stripped for the `vnd.pgrst` types alone; the same option on `application/json` has
  // no effect.
  const stripNulls = shape !== undefined && /nulls=stripped/.test(accept);
  return {
    single: shape === 'object',
    stripNulls,
    type: `${type}${stripNulls ? ';nulls=stripped' : ''}; charset=utf-8`,
  };
}
