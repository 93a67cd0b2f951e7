/*
 * Lets a Page's followers be shown to everyone or to its team alone. No copy of the choice is kept
 * here: the checked row follows from the loaded settings, and pressing the other row saves at
 * once. Both rows are disabled while a save runs, and its error appears beneath them.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { RadioRow } from '#/ui/RadioRow';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { ManageScreen } from '../components/ManageScreen';
import { pageSettingsQuery, savePageSettings } from '../page-settings';

/**
 * Pairs each stored value with the stem of its text keys: the stem itself names the title, and the
 * stem with `Desc` the subtitle, so a new choice needs both texts.
 */
const CHOICES = [
  ['PUBLIC', 'followersVisibilityPublic'],
  ['TEAM_ONLY', 'followersVisibilityTeamOnly'],
] as const;

/** Who may see who follows a Page. */
export function PagePrivacyScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen title={t('pagePrivacy.title')}>
      {(pageId) => <FollowersVisibility pageId={pageId} />}
    </ManageScreen>
  );
}

function FollowersVisibility({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(pageSettingsQuery(pageId));
  const save = useAction(
    (followers_visibility: 'PUBLIC' | 'TEAM_ONLY') =>
      savePageSettings(pageId, { followers_visibility }),
    { about: query.data },
  );
  return (
    <Loaded query={query}>
      {(settings) => {
        // Without saved settings the choice counts as PUBLIC. That row is then checked, and
        // pressing it saves nothing, since `onPress` ignores the row already chosen.
        const chosen = settings?.followers_visibility ?? 'PUBLIC';
        return (
          <>
            <Txt heading={2} weight="semibold">
              {t('pagePrivacy.followersVisibilityTitle')}
            </Txt>
            <Txt size="sm" color="textSecondary">
              {t('pagePrivacy.followersVisibilityHint')}
            </Txt>
            <View role="radiogroup" aria-label={t('pagePrivacy.followersVisibilityTitle')}>
              {CHOICES.map(([value, text]) => (
                <RadioRow
                  key={value}
                  title={t(`pagePrivacy.${text}`)}
                  subtitle={t(`pagePrivacy.${text}Desc`)}
                  checked={value === chosen}
                  disabled={save.busy}
                  onPress={() => value !== chosen && save.run(value)}
                />
              ))}
            </View>
            <ErrorTooltip message={save.error} />
            <Txt size="sm" color="textSecondary">
              {t('pagePrivacy.followerCountAlwaysPublic')}
            </Txt>
          </>
        );
      }}
    </Loaded>
  );
}
