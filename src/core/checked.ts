import type { output, ZodType } from 'zod';
import { errorText, FormError, humanizeValidationError } from './errors';

/**
 * What was typed, as its rule returns it; a `FormError` with the rule's words, or `generic` where it has
 * none, if it has to be corrected. Stands at the beginning of the `useAction` that sends a form.
 */
export function checked<Rule extends ZodType>(
  rule: Rule,
  input: unknown,
  generic?: string,
): output<Rule> {
  const { data, error } = rule.safeParse(input);
  if (!error) return data as output<Rule>;
  const message = humanizeValidationError(error.issues[0]?.message ?? '');
  throw new FormError(message || (generic ?? errorText(null)));
}
