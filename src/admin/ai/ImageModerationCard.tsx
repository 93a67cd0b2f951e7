/*
 * Sets what is done to new pictures for each signal, and which accounts are alerted. There is no
 * save button: each box, removal and addition is sent at once through an action of its own, with
 * its own busy state and error. What is shown comes from the `agent` passed in, not from local
 * copies, so a change appears when the agent is read again. Adding a recipient goes through an
 * account search whose text is the only state kept here.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { CheckRow } from '#/ui/CheckRow';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { QueryError } from '#/ui/Loaded';
import { RestingRows } from '#/ui/resting-rows';
import { SearchField } from '#/ui/SearchField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ListRow } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import { searchAdminAccounts } from '../search/search';
import { AgentCard, AgentSection } from './AgentCard';
import {
  addAlertRecipient,
  type ImageModerationAction,
  type ImageModerationSignal,
  type imageModerationQuery,
  removeAlertRecipient,
  saveSignalActions,
  switchImageModeration,
} from './image-moderation';

/**
 * Derived from what the query resolves to, so it cannot drift from it. `NonNullable` is needed
 * because `queryFn` is optional in the query's options, and `Awaited` unwraps its promise.
 */
type Agent = Awaited<ReturnType<NonNullable<typeof imageModerationQuery.queryFn>>>;

/** What happens to a new picture by what is seen on it, and who is told. */
export function ImageModerationCard({ agent }: { agent: Agent }) {
  const { t } = useTranslation('admin', { keyPrefix: 'imageModerationAgent' });
  // Covers the agent's switch alone; the rules and recipients below are not held while it runs.
  const switching = useAction(switchImageModeration, {
    describe: (problem) => errorText(problem, t('activateError')),
  });
  return (
    <AgentCard
      name={agent.name}
      isActive={agent.is_active}
      isHeld={switching.busy}
      error={switching.error}
      onSwitch={switching.run}
    >
      <AgentSection title={t('signalsSectionTitle')} hint={t('signalsSectionHint')}>
        {agent.rules.map((rule) => (
          <SignalRule key={rule.signal} agentId={agent.id} {...rule} />
        ))}
      </AgentSection>
      <AgentSection title={t('recipientsSectionTitle')} hint={t('recipientsSectionHint')}>
        <RestingRows rows={agent.recipients.map(({ id }) => id)}>
          {agent.recipients.map((recipient) => (
            <Recipient key={recipient.id} {...recipient} />
          ))}
        </RestingRows>
        <AddRecipient agentId={agent.id} />
      </AgentSection>
    </AgentCard>
  );
}

function SignalRule({
  agentId,
  signal,
  actions,
}: {
  agentId: string;
  signal: ImageModerationSignal;
  /**
   * The list as last read, from which the boxes are drawn and the next list is built. With
   * `['BLUR']`, pressing the mask box sends `['BLUR', 'MASK']` and pressing the blur box sends an
   * empty list. Entries that have no box here are kept, and the old list is sent along with the
   * new one.
   */
  actions: string[];
}) {
  const colors = useColors();
  const { t } = useTranslation('admin', { keyPrefix: 'imageModerationAgent' });
  // Both boxes wait for the answer: the list is stored as a whole.
  const { run, busy, error } = useAction(
    (action: ImageModerationAction) =>
      saveSignalActions(
        agentId,
        signal,
        actions.includes(action) ? actions.filter((one) => one !== action) : [...actions, action],
        actions,
      ),
    { describe: (problem) => errorText(problem, t('saveError')) },
  );
  // The spinner's box is there even when empty, so the row does not shift when a save begins. The
  // signal's name labels the group too, since the two check boxes are named alike in every rule.
  return (
    <View role="group" aria-label={t(`signal${signal}`)}>
      <View style={styles.rule}>
        <Txt weight="semibold" style={styles.signal}>
          {t(`signal${signal}`)}
        </Txt>
        {(['BLUR', 'MASK'] as const).map((action) => (
          <View key={action} style={styles.action}>
            <CheckRow
              label={t(action === 'BLUR' ? 'actionBlur' : 'actionMask')}
              checked={actions.includes(action)}
              disabled={busy}
              onChange={() => run(action)}
            />
          </View>
        ))}
        <View style={styles.spinner}>
          {busy && <ActivityIndicator aria-hidden size="small" color={colors.primary} />}
        </View>
      </View>
      <ErrorTooltip message={error} />
    </View>
  );
}

/**
 * One alerted account with its remove button. The row does not hide itself after a removal; it
 * goes once the recipients passed in no longer contain it, and a failure is shown beneath it.
 */
function Recipient({ id, name, handle }: Agent['recipients'][number]) {
  const { t } = useTranslation('admin', { keyPrefix: 'imageModerationAgent' });
  const { run, busy, error } = useAction(() => removeAlertRecipient(id), {
    describe: (problem) => errorText(problem, t('removeRecipientError')),
  });
  return (
    <View>
      <ListRow
        title={name}
        subtitle={handle && `@${handle}`}
        action={
          <IconButton
            removesRow
            icon="close"
            label={t('removeRecipientLabel', { name })}
            disabled={busy}
            onPress={() => run()}
          />
        }
      />
      <ErrorTooltip message={error} />
    </View>
  );
}

/**
 * Searches accounts and adds the one that is pressed. Results are disabled while an addition runs,
 * but the field stays open for typing.
 */
function AddRecipient({ agentId }: { agentId: string }) {
  const colors = useColors();
  const { t } = useTranslation('admin', { keyPrefix: 'imageModerationAgent' });
  const [typed, setTyped] = useState('');
  const text = useDebouncedText(typed);
  // Needs at least two characters after trimming, and the debounced text must have caught up. With
  // "anna" typed and "ann" still debounced this is false, so neither a request nor the results for
  // "ann" belong to the new text.
  const isSearch = typed.trim().length >= 2 && text === typed.trim();
  // Turned off, a query can still hold data or an error from before, which is why the rendering
  // below tests `isSearch` again.
  const found = useQuery({ ...searchAdminAccounts(text), enabled: isSearch });
  const { run, busy, error, reset } = useAction(
    async (accountId: string) => {
      await addAlertRecipient(agentId, accountId);
      // Clears the field only if it still holds the text the account was picked from. If "anna"
      // was typed at the press and "ben" by the time the answer comes, "ben" stays. After a
      // failure this line is not reached, so the search remains for another try.
      setTyped((now) => (now === typed ? '' : now));
    },
    { describe: (problem) => errorText(problem, t('addRecipientError')) },
  );
  return (
    <View style={styles.search}>
      <SearchField
        value={typed}
        onChange={(next) => {
          // The error belongs to the addition tried last, so it goes as soon as the search text
          // changes.
          reset();
          setTyped(next);
        }}
        placeholder={t('addRecipientPlaceholder')}
        autoCapitalize="none"
      />
      <ErrorTooltip message={error} />
      {isSearch && found.isError && <QueryError query={found} />}
      {isSearch &&
        found.data?.map(({ id, title, subtitle }) => (
          <ListRow
            key={id}
            title={title}
            subtitle={subtitle}
            accessibilityLabel={t('addRecipientLabel', { name: `${title} ${subtitle}`.trim() })}
            trailing={<Icon name="add-circle-outline" size={iconSize.md} color={colors.primary} />}
            disabled={busy}
            onPress={() => run(id)}
          />
        ))}
    </View>
  );
}

/**
 * Fixed widths line up the boxes of one rule with those of the next, whatever the length of the
 * signal's name; on a narrow screen the row wraps instead.
 */
const styles = StyleSheet.create({
  rule: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm },
  signal: { width: 96 },
  action: { width: 104 },
  spinner: { width: 20 },
  search: { gap: spacing.xs },
});
