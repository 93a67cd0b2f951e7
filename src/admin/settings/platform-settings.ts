import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { sendChange } from '../kit/send-change';

export type PlatformSetting = Awaited<ReturnType<typeof listPlatformSettings>>[number];

/** By these a screen picks its settings. */
export type PlatformSettingSection = Row<'platform_settings'>['section'];

const listPlatformSettings = async () => unwrap(await supabase.rpc('get_platform_settings'));

/** All of them. `settingsOf` picks those of a section. */
export const platformSettingsQuery = queryOptions({
  queryKey: ['admin', 'platform-settings'],
  queryFn: listPlatformSettings,
});

export const settingsOf = (settings: PlatformSetting[], section: PlatformSettingSection) =>
  settings.filter((setting) => setting.section === section);

/** Both by key: what becomes of the changed settings, and what stood on the screen. */
export const savePlatformSettings = (
  values: Record<string, number>,
  seen: Record<string, number>,
) =>
  sendChange(
    supabase.rpc('admin_set_platform_settings', { p_values: values, p_seen: seen }),
    platformSettingsQuery.queryKey,
  );
