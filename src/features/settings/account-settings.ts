import { queryOptions } from '@tanstack/react-query';
import { useEffect } from 'react';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { queryClient, showWhileSaving } from '#/core/query';
import { applyAccountSettings } from '#/core/session-status';
import { type ThemePreference, useThemeStore } from '#/core/theme-preference';
import { setAppLanguage } from '#/i18n';
import type { Language } from '#/i18n/languages';

type Settings = Database['public']['Tables']['account_settings'];
type Change = Omit<Settings['Update'], 'account_id'>;

/** What the account has chosen; null while it has chosen nothing, which means the usual settings. */
export const accountSettingsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['account-settings', accountId],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('account_settings')
          .select(
            'allow_messages_from, avatar_visibility, cover_visibility, friends_list_visibility, email_announcements',
          )
          .eq('account_id', accountId)
          .maybeSingle(),
      ),
  });

const save = async (accountId: string, change: Change) =>
  unwrap(await supabase.from('account_settings').upsert({ ...change, account_id: accountId }));

/** Saves these settings and leaves the others. The choice shows at once, and goes back if it fails. */
export async function saveAccountSettings(accountId: string, change: Change): Promise<void> {
  const { queryKey } = accountSettingsQuery(accountId);
  try {
    await showWhileSaving<Change>(
      queryKey,
      (shown) => ({ ...shown, ...change }),
      () => save(accountId, change),
    );
  } finally {
    void queryClient.invalidateQueries({ queryKey });
  }
}

/** Changes the language here, and for the account on every device. */
export async function chooseLanguage(accountId: string, language: Language) {
  await setAppLanguage(language);
  await save(accountId, { language });
}

/** Changes the theme here, and for the account on every device. */
export async function chooseTheme(accountId: string, theme: ThemePreference) {
  await useThemeStore.getState().setPreference(theme);
  await save(accountId, { theme });
}

/** Takes over the language and theme that were chosen on another device meanwhile. */
export function useLatestLook(accountId: string) {
  useEffect(() => {
    let isOpen = true;
    void applyAccountSettings(accountId, () => isOpen);
    return () => {
      isOpen = false;
    };
  }, [accountId]);
}
