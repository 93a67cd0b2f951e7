/*
 * Lets a person choose who may write to them and who sees their photos and friends list. The
 * SECTIONS table drives the screen: PrivacyChoices loads the account settings, draws a radio group
 * for each entry and saves a press to the column of that entry. A row at the end leads to the
 * blocked accounts.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { RadioRow } from '#/ui/RadioRow';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { accountSettingsQuery, saveAccountSettings } from './account-settings';
import { SettingsScreen } from './SettingsScreen';

/**
 * Each choice is the value to save, then the translation keys of its title and description. The
 * avatar and the cover share this list; the friends list has descriptions of its own.
 */
const PHOTO_CHOICES = [
  ['MEMBERS', 'photosVisibilityEveryone', 'photosVisibilityEveryoneDescription'],
  ['FRIENDS', 'photosVisibilityFriends', 'photosVisibilityFriendsDescription'],
] as const;

/** Each setting with its title and its choices; the first one holds until another is made. */
const SECTIONS = [
  {
    column: 'allow_messages_from',
    label: 'allowMessagesFromLabel',
    hint: 'allowMessagesFromHint',
    choices: [
      ['EVERYONE', 'everyone', 'everyoneDescription'],
      ['FRIENDS_ONLY', 'friendsOnly', 'friendsOnlyDescription'],
    ],
  },
  { column: 'avatar_visibility', label: 'avatarVisibilityLabel', choices: PHOTO_CHOICES },
  { column: 'cover_visibility', label: 'coverVisibilityLabel', choices: PHOTO_CHOICES },
  {
    column: 'friends_list_visibility',
    label: 'friendsListVisibilityLabel',
    choices: [
      ['MEMBERS', 'photosVisibilityEveryone', 'friendsListVisibilityEveryoneDescription'],
      ['FRIENDS', 'photosVisibilityFriends', 'friendsListVisibilityFriendsDescription'],
    ],
  },
] as const;

export function PrivacyScreen() {
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('privacy.title')}>
      {(accountId) => <PrivacyChoices accountId={accountId} />}
    </SettingsScreen>
  );
}

/**
 * One action serves all the groups, so while a choice is being saved every row is disabled and a
 * single error message covers them all.
 */
function PrivacyChoices({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(accountSettingsQuery(accountId));
  // The computed key sends one column at a time, so the other settings are not part of the save.
  // The column and the value are plain strings here; SECTIONS is what keeps them to matching
  // pairs.
  const save = useAction(
    (column: string, value: string) => saveAccountSettings(accountId, { [column]: value }),
    { about: query.data },
  );
  return (
    <Loaded query={query}>
      {(settings) => (
        <>
          <ErrorTooltip message={save.error} />
          {SECTIONS.map(({ column, label, choices, ...section }) => {
            // Without a saved value the first choice counts as chosen: with no settings,
            // allow_messages_from shows EVERYONE. Reordering the choices would therefore change
            // what is shown as the default. Pressing the chosen row saves nothing, so a default is
            // not written by pressing it.
            const chosen = settings?.[column] ?? choices[0][0];
            return (
              <View key={column} style={styles.section}>
                <Txt heading={2} weight="semibold">
                  {t(`privacy.${label}`)}
                </Txt>
                {'hint' in section && (
                  <Txt size="sm" color="textSecondary">
                    {t(`privacy.${section.hint}`)}
                  </Txt>
                )}
                <View role="radiogroup" aria-label={t(`privacy.${label}`)}>
                  {choices.map(([value, title, description]) => (
                    <RadioRow
                      key={value}
                      title={t(`privacy.${title}`)}
                      subtitle={t(`privacy.${description}`)}
                      checked={value === chosen}
                      disabled={save.busy}
                      onPress={() => value !== chosen && save.run(column, value)}
                    />
                  ))}
                </View>
              </View>
            );
          })}
          <Txt size="sm" color="textSecondary">
            {t('privacy.publishedPhotosHint')}
          </Txt>
          <ListRow
            icon="ban-outline"
            title={t('blockedAccounts.title')}
            onPress={() => router.push('/(app)/(me)/blocked')}
          />
        </>
      )}
    </Loaded>
  );
}

const styles = StyleSheet.create({ section: { gap: spacing.xs, marginBottom: spacing.sm } });
