import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** How somebody signs in. */
export interface AccountAddress {
  email: string | null;
  phone: string | null;
}

/** Signs the same person in once more, which is what proves that it is them. */
export async function provePassword(
  { email, phone }: AccountAddress,
  password: string,
  captchaToken: string | undefined,
) {
  const address = email ? { email } : { phone: phone ?? '' };
  const { error } = await supabase.auth.signInWithPassword({
    ...address,
    password,
    options: { captchaToken },
  });
  if (error) throw error;
}

export async function proveByCode(email: string, token: string) {
  const { error } = await supabase.auth.verifyOtp({ email, token, type: 'email' });
  if (error) throw error;
}

/** Sends a code to the new address or number, which takes the place of the old one once it is entered. */
export async function changeAddress(address: { email: string } | { phone: string }) {
  if ('email' in address) {
    unwrap(await supabase.rpc('check_email_change', { p_email: address.email }));
  }
  // The database takes no new one while somebody may be using an old session.
  await supabase.auth.signOut({ scope: 'others' });
  const { error } = await supabase.auth.updateUser(address);
  if (error) throw error;
}

/** Has the next sign-in confirmed by a code. */
export async function askForCodeAtNextSignIn() {
  unwrap(await supabase.rpc('request_device_reverification'));
}

export async function endAllSessions() {
  const { error } = await supabase.auth.signOut({ scope: 'global' });
  if (error) throw error;
}
