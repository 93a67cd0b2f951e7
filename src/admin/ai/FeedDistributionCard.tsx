/*
 * Edits how the home feed is ordered: time mode, age window, weights of interactions and audience,
 * reposts and profile reach. The switch takes effect by itself, while the other fields change only
 * the editor's copy until the save button is pressed. Weights are kept as raw numbers but shown
 * and typed as percentages of their group, so each edit is converted back to a weight before it
 * enters the form. The stored settings stay at hand for comparison and go along with the save.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { CheckRow } from '#/ui/CheckRow';
import { IconButton } from '#/ui/IconButton';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Feedback, Moved } from '../kit/editor-parts';
import { useEditor } from '../kit/use-editor';
import { AgentCard, AgentSection } from './AgentCard';
import { type FeedSettings, saveFeedSettings, switchFeedAgent } from './feed-distribution';
import {
  computeGroupPercentages,
  DIST1_DEFAULT_WEIGHTS,
  DIST1_WEIGHT_GROUPS,
  rebalanceGroupWeights,
} from './feed-weights';
import { ValueField } from './ValueField';

/**
 * Taken by position: the first group must be the interactions and the second the audience. Another
 * order would put the rows under the wrong headings without any type error in the rows themselves.
 */
const [INTERACTIONS, AUDIENCE] = DIST1_WEIGHT_GROUPS;

/** The switch of each weight, and its name. */
const FACTORS = {
  weight_views: ['track_views', 'trackViews'],
  weight_likes: ['track_likes', 'trackLikes'],
  weight_comments: ['track_comments', 'trackComments'],
  weight_shares: ['track_shares', 'trackShares'],
  weight_followers: ['consider_followers', 'considerFollowers'],
  weight_non_followers: ['consider_non_followers', 'considerNonFollowers'],
  weight_country: ['consider_country', 'considerCountry'],
  weight_city: ['consider_city', 'considerCity'],
} as const;

/**
 * Brings a value into the range, both ends included: with 1 and 90, a typed 0 becomes 1 and 99
 * becomes 90.
 */
const clamp = (value: number, low: number, high: number) => Math.min(Math.max(value, low), high);

/** How the home feed is put in order. */
export function FeedDistributionCard({
  agent,
  settings: stored,
}: {
  agent: { name: string; is_active: boolean };
  settings: FeedSettings;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'feedDistributionAgents' });
  // The card's switch passes the wanted state straight to `switchFeedAgent`; the settings have no
  // part in it.
  const switching = useAction(switchFeedAgent, {
    describe: (problem) => errorText(problem, t('activateError')),
  });
  // The stored settings are passed beside the changed ones, so the save can tell the two apart.
  const editor = useEditor(stored, (changed) => saveFeedSettings(changed, stored), t('saveError'));
  const { values: settings, change: edit, moved } = editor;

  // Builds the rows of one group, each with a check box, a percentage and a button for the default
  // weight. The box and the weight are separate settings, so clearing a box leaves its weight
  // untouched.
  const group = (keys: typeof INTERACTIONS | typeof AUDIENCE) => {
    // Computed from the edited weights of the whole group, so a change to one row can alter the
    // percentage shown in the others.
    const shares = computeGroupPercentages(settings, keys);
    // The same sum for the stored weights, because `Moved` has to show a percentage as the field
    // does, not the raw weight.
    const storedShares = computeGroupPercentages(stored, keys);
    return keys.map((key) => {
      // `flag` is the setting behind the check box; `text` is the translation key of the name,
      // which also goes into the labels of the percentage field and the reset button.
      const [flag, text] = FACTORS[key];
      const name = t(text);
      // A typed percentage is turned into a weight by `rebalanceGroupWeights`, of which only the
      // edited row's own entry is taken. Typing 40 for likes thus writes `weight_likes` alone; the
      // other weights stay, and their percentages are computed again. An emptied field counts as
      // 0. The reset button writes the default into the form, and it still has to be saved.
      return (
        <View key={key}>
          <View style={styles.factor}>
            <View style={styles.fill}>
              <CheckRow
                label={name}
                checked={settings[flag]}
                onChange={(checked) => edit({ [flag]: checked })}
              />
            </View>
            <ValueField
              label={t('weightPercentLabel', { name })}
              unit="%"
              maxDigits={2}
              width={88}
              value={shares[key] ?? 0}
              onChange={(percent) =>
                edit({ [key]: rebalanceGroupWeights(settings, key, percent ?? 0, keys)[key] })
              }
            />
            <IconButton
              icon="refresh-outline"
              label={t('resetWeightLabel', { name })}
              onPress={() => edit({ [key]: DIST1_DEFAULT_WEIGHTS[key] })}
            />
          </View>
          <Moved to={moved(key) && `${storedShares[key]} %`} />
        </View>
      );
    });
  };

  // The switch is held only by its own action and not by a running save, as the two go through
  // different calls.
  return (
    <AgentCard
      name={agent.name}
      isActive={agent.is_active}
      isHeld={switching.busy}
      error={switching.error}
      onSwitch={switching.run}
    >
      <AgentSection title={t('timeSectionTitle')}>
        <ChoiceChips
          label={t('timeSectionTitle')}
          value={settings.time_mode}
          choices={[
            { key: 'RECENT', label: t('timeModeRecent') },
            { key: 'RANDOM', label: t('timeModeRandom') },
          ]}
          onChange={(time_mode) => edit({ time_mode })}
        />
      </AgentSection>
      <AgentSection title={t('candidateWindowSectionTitle')}>
        <ValueField
          label={t('candidateWindowDaysLabel')}
          hint={t('candidateWindowHint')}
          unit={t('candidateWindowDaysSuffix')}
          maxDigits={2}
          value={settings.candidate_window_days}
          onChange={(days) => {
            // Null is ignored rather than clamped, so emptying the field to type another number
            // does not turn the window into 1 day. The repost percentage differs: there null
            // becomes 0, and 250 becomes 100.
            if (days !== null) edit({ candidate_window_days: clamp(days, 1, 90) });
          }}
        />
        <Moved to={moved('candidate_window_days') && stored.candidate_window_days} />
      </AgentSection>
      <AgentSection title={t('interactionsSectionTitle')} hint={t('weightsHint')}>
        {group(INTERACTIONS)}
      </AgentSection>
      <AgentSection title={t('audienceSectionTitle')} hint={t('weightsHint')}>
        {group(AUDIENCE)}
      </AgentSection>
      <AgentSection title={t('repostsSectionTitle')}>
        <ValueField
          label={t('repostVisibilityPercentLabel')}
          hint={t('repostVisibilityPercentHint')}
          unit="%"
          maxDigits={3}
          value={settings.repost_visibility_percent}
          onChange={(percent) => edit({ repost_visibility_percent: clamp(percent ?? 0, 0, 100) })}
        />
        <Moved to={moved('repost_visibility_percent') && `${stored.repost_visibility_percent} %`} />
      </AgentSection>
      <AgentSection title={t('profileReachSectionTitle')}>
        <CheckRow
          label={t('restrictProfileReach')}
          checked={settings.restrict_profile_reach}
          onChange={(restrict_profile_reach) => edit({ restrict_profile_reach })}
        />
        <Txt size="sm" color="textSecondary">
          {t('restrictProfileReachHint')}
        </Txt>
      </AgentSection>
      <Feedback {...editor} saved={t('saveSuccess')} />
      <View style={styles.buttons}>
        <Button
          compact
          icon="save-outline"
          title={t('saveButton')}
          busy={editor.busy}
          onPress={editor.save}
        />
        <Button
          compact
          kind="secondary"
          icon="refresh-outline"
          title={t('resetAllButton')}
          accessibilityHint={t('resetAllLabel')}
          disabled={editor.busy}
          onPress={editor.discard}
        />
      </View>
    </AgentCard>
  );
}

const styles = StyleSheet.create({
  factor: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  fill: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
