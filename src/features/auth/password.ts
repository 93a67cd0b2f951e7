import { supabase } from '#/core/client';
import { clearPasswordRecovery } from './recovery-proof';
import { reloadSignInDetails } from './sign-in-details';

export async function requestRecoveryCode(email: string, captchaToken: string | undefined) {
  const { error } = await supabase.auth.resetPasswordForEmail(email, { captchaToken });
  if (error) throw error;
}

/**
 * Sets the new password and ends the account's sessions on other devices. The current one is needed
 * where no code has just proved who asks.
 */
export async function replacePassword(password: string, currentPassword?: string) {
  const { error } = await supabase.auth.updateUser({
    password,
    ...(currentPassword ? { current_password: currentPassword } : {}),
  });
  if (error) throw error;
  clearPasswordRecovery();
  reloadSignInDetails();
  await supabase.auth.signOut({ scope: 'others' });
}
