import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { type Language, setAppLanguage } from '#/i18n';

/** Changes the language here, and for the account on every device. */
export async function chooseLanguage(accountId: string, language: Language) {
  await setAppLanguage(language);
  unwrap(await supabase.from('account_settings').upsert({ account_id: accountId, language }));
}
