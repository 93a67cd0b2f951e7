import type { QueryKey } from '@tanstack/react-query';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

/**
 * Changes a setting, and reads again what shows it. After a refusal too: somebody else may have changed it,
 * which staff have to see before they decide.
 */
export async function sendChange(
  reply: PromiseLike<Parameters<typeof unwrap>[0]>,
  ...shownBy: QueryKey[]
): Promise<void> {
  const answer = await reply;
  const reading = shownBy.map((queryKey) => queryClient.invalidateQueries({ queryKey }));
  unwrap(answer);
  await Promise.all(reading);
}
