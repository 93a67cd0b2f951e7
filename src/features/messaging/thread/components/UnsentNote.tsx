/*
 * Turns the failure kept with an outbox message into a sentence for its sender, and offers to
 * discard or retry. It holds no state: both buttons act on the outbox.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { classifySupabaseError, errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { discard, isHeldUp, type Outgoing, sendAgain } from '../outbox';

/** Below a message that was not sent: why, and what to do about it. */
export function UnsentNote({ message }: { message: Outgoing }) {
  const { t } = useTranslation('messaging');
  const { failure = '', sender, photo, attachmentUrl } = message;
  // The outbox keeps a failure as text, not as the error itself, so the kind has to be read from
  // that text.
  const kind = classifySupabaseError(failure);
  let reason = errorText(new Error(failure));
  // The first match wins. The upload is blamed only while the photo has no stored address; a Page
  // that is refused keeps the general text.
  if (kind === 'network') reason = t('thread.waiting');
  else if (isHeldUp(message)) reason = t('thread.waitingForService');
  else if (kind === 'permissionDenied' && sender.kind === 'ACCOUNT')
    reason = t('thread.friendsOnlyError');
  else if (photo && !attachmentUrl && kind === 'generic') reason = t('thread.imageUploadError');
  // What is held up is sent again by itself, so it gets the calmer colour.
  return (
    <View role="alert" style={styles.note}>
      <Txt size="xs" color={isHeldUp(message) ? 'textSecondary' : 'danger'} style={styles.reason}>
        {reason}
      </Txt>
      <View style={styles.buttons}>
        <Button
          compact
          kind="ghost"
          title={t('thread.discard')}
          onPress={() => discard(message.id)}
        />
        <Button compact kind="ghost" title={t('common:retry')} onPress={() => sendAgain(message)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  note: { alignItems: 'flex-end' },
  reason: { textAlign: 'right', marginTop: 4 },
  buttons: { flexDirection: 'row', gap: spacing.md },
});
