import { supabase } from '#/core/client';
import { clearPasswordRecovery } from './recovery-proof';

export async function requestRecoveryCode(email: string, captchaToken: string | undefined) {
  const { error } = await supabase.auth.resetPasswordForEmail(email, { captchaToken });
  if (error) throw error;
}

/** Sets the new password and ends the account's sessions on other devices. */
export async function replacePassword(password: string) {
  const { error } = await supabase.auth.updateUser({ password });
  if (error) throw error;
  clearPasswordRecovery();
  await supabase.auth.signOut({ scope: 'others' });
}
