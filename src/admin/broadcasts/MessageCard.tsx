/*
 * Lets an admin write a message, choose its channel, preview its reach and send it after a
 * confirmation. The broadcast comes from the parent and edits go back through callbacks, so this
 * card keeps just the last success and the preview. Sending runs from the button to the confirm
 * sheet, then to the request under a stable id, and at the end clears the preview and tells the
 * parent. Results are shown as long as they fit the current broadcast.
 */
import { type UseMutationResult, useMutation } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FormError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FieldLabel } from '#/ui/FieldLabel';
import { Icon, type IconName } from '#/ui/Icon';
import { TextField } from '#/ui/TextField';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { type ColorRole, useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Section } from '../kit/Section';
import { useConfirmed } from '../kit/use-confirmed';
import {
  ADMIN_NOTIFICATION_CHANNELS,
  type Broadcast,
  type Channel,
  filterKey,
  isAddressed,
  isSendable,
  previewBroadcast,
  sendBroadcast,
  sendErrorMessage,
} from './broadcasts';
import { emailForecast } from './email-forecast';

export const MESSAGE_MAX = 1000;

interface Props {
  broadcast: Broadcast;
  /** The one recipient's name; none where all who match are meant. */
  recipient?: string;
  onMessage: (message: string) => void;
  /** Not for what goes out in the app alone. */
  onChannel?: (channel: Channel) => void;
  /** Whether it is to be repeated, where it can be. */
  automate?: { value: boolean; onChange: (value: boolean) => void };
  onSent: () => void;
}

/** The words, the way they take, how many they reach, and the button that sends them. */
export function MessageCard({
  broadcast,
  recipient,
  onMessage,
  onChannel,
  automate,
  onSent,
}: Props) {
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  const { t: tCommon } = useTranslation('common');
  // Keeps the broadcast that was sent beside the success text, so that isSent can tell whether the
  // text still applies. If the parent empties the message after sending, the sent message counts
  // as empty too and the two compare equal. Once a different text is typed or the channel changes
  // they differ, and the hint disappears by itself.
  const [done, setDone] = useState<{ text: string; sent: Broadcast } | null>(null);
  const idOf = useSendingId();
  // Lives here and not in Preview, because a successful send has to reset it.
  const preview = useMutation({ mutationFn: previewBroadcast });
  const { message, channel, audience } = broadcast;
  // A given name is used alone. Otherwise the parts are joined, such as tab · scope · plan, and
  // with the filter ALL the third is false and drops out, leaving tab · scope.
  const recipients =
    recipient ??
    [
      t(audience.targetTab === 'PAGES' ? 'pagesTab' : 'profilesTab'),
      t('scopeAll'),
      audience.subscriptionFilter !== 'ALL' && t(filterKey[audience.subscriptionFilter]),
    ]
      .filter(Boolean)
      .join(' · ');

  const { ask, error, question } = useConfirmed(
    async () => {
      // The button made this check before the sheet opened, but the broadcast belongs to the
      // parent and may have changed by the time of the answer.
      if (!isSendable(broadcast)) return;
      // The failure is turned into a FormError that carries a readable text, which comes back as
      // error. Throwing also skips the lines below, so the id and the preview survive and an
      // unchanged retry goes out under the same id.
      const sent = await sendBroadcast(broadcast, idOf(broadcast)).catch((failure) => {
        throw new FormError(sendErrorMessage(failure, t('error')));
      });
      // Has to wait for the success. It ends the life of this id, so that the same words sent
      // again on purpose count as a new message.
      idOf(null);
      const text =
        channel === 'APP'
          ? t('successMessage', { count: sent.count })
          : channel === 'EMAIL'
            ? t('successMessageEmailOnly', { count: sent.emailCount })
            : t('successMessageBoth', sent);
      setDone({ text, sent: broadcast });
      // Clears the counts, which were found before this message went out.
      preview.reset();
      onSent();
    },
    () => setDone(null),
  );

  // Of the next message nothing was sent yet. What was, may have been emptied.
  const isSent = (sent: Broadcast) =>
    JSON.stringify({ ...sent, message: message && sent.message }) === JSON.stringify(broadcast);

  return (
    <Section title={t('messageSectionTitle')}>
      {onChannel && (
        <>
          <FieldLabel>{t('channelLabel')}</FieldLabel>
          <ChoiceChips
            label={t('channelLabel')}
            choices={ADMIN_NOTIFICATION_CHANNELS.map((key) => ({
              key,
              label: t(`channel.${key}`),
            }))}
            value={channel}
            onChange={onChannel}
          />
          {channel !== 'APP' && (
            <Txt size="sm" color="textSecondary">
              {[t('channelEmailHint'), automate?.value && t('channelAutomationHint')]
                .filter(Boolean)
                .join(' ')}
            </Txt>
          )}
        </>
      )}
      <TextField
        label={onChannel ? t('messageLabel') : t('prospectionPreviewLabel')}
        placeholder={t('messagePlaceholder')}
        multiline
        numberOfLines={5}
        counter
        maxLength={MESSAGE_MAX}
        value={message}
        onChangeText={onMessage}
      />
      <Preview broadcast={broadcast} preview={preview} />
      <ErrorTooltip message={error} />
      <ErrorTooltip variant="hint" message={done && isSent(done.sent) ? done.text : null} />
      {automate && <ToggleRow title={t('automate')} {...automate} />}
      <Button icon="send" title={t('send')} disabled={!isSendable(broadcast)} onPress={ask} />
      <ConfirmSheet {...question} message={t('confirmSend')} confirmLabel={tCommon('confirm')}>
        <Txt size="sm" weight="semibold">
          {recipients}
        </Txt>
        <Txt size="sm" color="textSecondary" numberOfLines={6}>
          {message.trim()}
        </Txt>
      </ConfirmSheet>
    </Section>
  );
}

/** Gives what is sent its id: the same as long as nothing in it changes and no reply has come. */
export function useSendingId() {
  // A ref keeps the pair from one render to the next, and changing it causes no render of its own.
  const last = useRef({ content: '', id: '' });
  return (content: object | null) => {
    // Compares by content and not by identity, so a rebuilt but equal object keeps its id. Passing
    // null stores the text "null", which no object here turns into, so the next call draws a fresh
    // id. In order: A gives id 1, A again id 1, then null, then A gives a new id.
    const text = JSON.stringify(content);
    if (last.current.content !== text) last.current = { content: text, id: randomUUID() };
    return last.current.id;
  };
}

function Preview({
  broadcast,
  preview,
}: {
  broadcast: Broadcast;
  preview: UseMutationResult<Awaited<ReturnType<typeof previewBroadcast>>, Error, Broadcast>;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  // Names what the preview depends on. The message is left out, so editing the words keeps the
  // counts, while another audience, channel or recommended Page hides them. Going back to the
  // previewed settings shows them again, since the mutation still holds its variables.
  const about = ({ audience, channel, recommendation }: Broadcast) =>
    JSON.stringify([audience, channel, recommendation?.pageId]);
  // What was found for other settings says nothing of these.
  const isCurrent = !!preview.variables && about(preview.variables) === about(broadcast);
  // An outdated result is treated as none. The busy state and the error below follow isCurrent as
  // well, so a preview still running for former settings does not mark the button as busy for the
  // new ones.
  const found = isCurrent ? preview.data : undefined;
  // Without reach there is no forecast, and the warning appears just when emailForecast returns
  // something. The forecast object is both the source of the translation key and the values filled
  // into it.
  const forecast = found?.reach && emailForecast(found.reach);
  return (
    <View style={styles.preview}>
      <Button
        kind="secondary"
        icon="eye-outline"
        title={t('previewButton')}
        busy={isCurrent && preview.isPending}
        disabled={!isAddressed(broadcast)}
        onPress={() => preview.mutate(broadcast)}
      />
      {found && (
        <View role="status" style={styles.preview}>
          <Line icon="people-outline" text={t('previewResult', { count: found.count })} />
          {found.reach && (
            <Line icon="mail-outline" text={t('previewEmailReach', { count: found.reach.count })} />
          )}
        </View>
      )}
      {forecast && (
        <View role="alert">
          <Line icon="warning-outline" color="danger" text={t(forecast.key, { ...forecast })} />
        </View>
      )}
      <ErrorTooltip message={isCurrent && preview.isError ? t('previewError') : null} />
    </View>
  );
}

/**
 * Without a colour the icon falls back to the secondary text colour, while the words keep the
 * default of Txt.
 */
function Line({ icon, text, color }: { icon: IconName; text: string; color?: ColorRole }) {
  const colors = useColors();
  return (
    <View style={styles.line}>
      <Icon name={icon} size={iconSize.sm} color={colors[color ?? 'textSecondary']} />
      <Txt size="sm" color={color} style={styles.text}>
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  preview: { gap: spacing.sm },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  text: { flex: 1 },
});
