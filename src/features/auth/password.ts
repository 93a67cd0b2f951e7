import { supabase } from '#/core/client';
import { classifySupabaseError, isAnswerLost } from '#/core/errors';
import { onPersonLeaves } from '#/core/sign-out';
import { clearPasswordRecovery } from './recovery-proof';
import { reloadSignInDetails } from './sign-in-details';

export async function requestRecoveryCode(email: string, captchaToken: string | undefined) {
  const { error } = await supabase.auth.resetPasswordForEmail(email, { captchaToken });
  if (error) throw error;
}

/** The last one whose setting got no answer. */
let unanswered: string | null = null;
onPersonLeaves(() => {
  unanswered = null;
});

/**
 * Sets the new password and ends the account's sessions on other devices. The current one is needed
 * where no code has just proved who asks.
 */
export async function replacePassword(password: string, currentPassword?: string) {
  const change = (current: string | undefined) =>
    supabase.auth.updateUser({
      password,
      ...(current ? { current_password: current } : {}),
    });
  // The database takes no new password while somebody may be using an old session.
  await supabase.auth.signOut({ scope: 'others' });
  const { error } = await change(currentPassword);
  const isLost = isAnswerLost(error);
  // It may have been set, and only the answer lost: another try is refused then.
  const mayBeSet = unanswered === password || (currentPassword && currentPassword !== password);
  unanswered = isLost ? password : null;
  if (error) {
    const isSet =
      !isLost &&
      mayBeSet &&
      classifySupabaseError(String((await change(password)).error)) === 'samePassword';
    if (!isSet) throw error;
  }
  clearPasswordRecovery();
  reloadSignInDetails();
}
