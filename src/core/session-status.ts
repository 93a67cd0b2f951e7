import i18n, { setAppLanguage } from '#/i18n';
import { supabase } from './client';
import { useThemeStore } from './theme-preference';

export type AccountStatus =
  | 'unknown'
  | 'missing'
  | 'deleted'
  | 'suspended'
  | 'email_locked'
  | 'device_locked'
  | 'onboarding'
  | 'ready';

const LOCKED: Record<string, AccountStatus> = {
  DELETED: 'deleted',
  SUSPENDED: 'suspended',
  BANNED: 'suspended',
  EMAIL_UNVERIFIED_LOCKED: 'email_locked',
  DEVICE_REVERIFICATION_REQUIRED: 'device_locked',
};

/** The signed-in account's status; `unknown` when it could not be read. */
export async function resolveAccountStatus(): Promise<AccountStatus> {
  const { data, error } = await supabase.rpc('get_account_status').maybeSingle();
  if (error) return 'unknown';
  if (!data) return 'missing';
  return LOCKED[data.status] ?? (data.has_profile ? 'ready' : 'onboarding');
}

/**
 * Takes over the language and theme that the account is set to. A choice made on this device while
 * they were being read is newer, and stays.
 */
export async function applyAccountSettings(accountId: string, stillWanted: () => boolean) {
  const language = i18n.language;
  const { preference } = useThemeStore.getState();
  const { data } = await supabase
    .from('account_settings')
    .select('language, theme')
    .eq('account_id', accountId)
    .maybeSingle();
  if (!data || !stillWanted()) return;
  if (data.language && data.language !== language && i18n.language === language) {
    setAppLanguage(data.language).catch(() => undefined);
  }
  const theme = useThemeStore.getState();
  if (data.theme && data.theme !== preference && theme.preference === preference) {
    theme.setPreference(data.theme).catch(() => undefined);
  }
}
