import { supabase } from '#/core/client';

/** The longest that a part of the link is. */
const LONGEST = 64;

/** One part of an unsubscribe link as it was opened: the first, if it is there several times. */
export const linkPart = (value: string | string[] | undefined): string =>
  ([value].flat()[0] ?? '').slice(0, LONGEST);

export async function unsubscribeFromEmailAnnouncements(
  u: string,
  t: string,
): Promise<'done' | 'invalid' | 'failed'> {
  const { data, error } = await supabase.functions.invoke<{ ok?: boolean }>('email-unsubscribe', {
    body: { u, t },
  });
  if (data?.ok === true) return 'done';
  const { status } = (error?.context ?? {}) as Partial<Response>;
  return status === 400 ? 'invalid' : 'failed';
}
