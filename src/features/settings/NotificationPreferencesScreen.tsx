/*
 * Lets a person switch groups of push notifications and the announcement emails on or off. Pushes
 * and Emails each load their own query, show toggles from its data and save on change. Each has an
 * action of its own, so a save or an error in one does not block the other.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { accountSettingsQuery, saveAccountSettings } from './account-settings';
import {
  isGroupOn,
  PUSH_GROUP_NAMES,
  type PushGroup,
  pushPreferencesQuery,
  savePushGroup,
} from './notification-preferences';
import { SettingsScreen } from './SettingsScreen';

export function NotificationPreferencesScreen() {
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('notificationPreferences.title')}>
      {(accountId) => (
        <>
          <Pushes accountId={accountId} />
          <Emails accountId={accountId} />
        </>
      )}
    </SettingsScreen>
  );
}

/**
 * The toggles take their value from the loaded preferences, not from local state, so a switch
 * shows what the query holds. While one group is being saved all of them are disabled, which keeps
 * two saves from overlapping.
 */
function Pushes({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(pushPreferencesQuery(accountId));
  const save = useAction(
    (group: PushGroup, enabled: boolean) => savePushGroup(accountId, group, enabled),
    { about: query.data },
  );
  // The error stands outside Loaded, so that a failed save can be shown whatever the state of the
  // query.
  return (
    <View style={styles.section}>
      <Txt color="textSecondary">{t('notificationPreferences.hint')}</Txt>
      <Loaded query={query}>
        {(preferences) => (
          <View>
            {PUSH_GROUP_NAMES.map((group) => (
              <ToggleRow
                key={group}
                title={t(`notificationPreferences.groups.${group}.title`)}
                subtitle={t(`notificationPreferences.groups.${group}.description`)}
                value={isGroupOn(preferences, group)}
                disabled={save.busy}
                onChange={(enabled) => save.run(group, enabled)}
              />
            ))}
          </View>
        )}
      </Loaded>
      <ErrorTooltip message={save.error} />
    </View>
  );
}

/**
 * Works on the account settings, not on the push preferences, and sends just the one column that
 * changed. Without saved settings, or with null in that column, the toggle shows on; a saved false
 * stays off, since ?? replaces only null and undefined.
 */
function Emails({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(accountSettingsQuery(accountId));
  const save = useAction(
    (email_announcements: boolean) => saveAccountSettings(accountId, { email_announcements }),
    { describe: () => t('notificationPreferences.emailSaveError'), about: query.data },
  );
  return (
    <View style={styles.section}>
      <Txt heading={2} weight="semibold">
        {t('notificationPreferences.emailSectionTitle')}
      </Txt>
      <Loaded query={query}>
        {(settings) => (
          <ToggleRow
            title={t('notificationPreferences.emailAnnouncements.title')}
            subtitle={t('notificationPreferences.emailAnnouncements.description')}
            value={settings?.email_announcements ?? true}
            disabled={save.busy}
            onChange={(wanted) => save.run(wanted)}
          />
        )}
      </Loaded>
      <ErrorTooltip message={save.error} />
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: spacing.sm } });
