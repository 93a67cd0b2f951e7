import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { createSendingIds } from '#/core/sending-ids';
import { useSessionStore } from '#/core/session';
import { MESSAGE_BODY_MAX_LENGTH, sendMessage } from '#/features/messaging/send';
import { startPageConversation } from '#/features/messaging/start';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { TextField } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';
import type { Post } from '../posts';

/** A first message to the Page that wrote a post. It is the person who writes, whoever they act as. */
export function CtaMessageForm({
  post,
  visible,
  onClose,
}: {
  post: Post;
  visible: boolean;
  onClose: () => void;
}) {
  const { t } = useTranslation('content');
  // Closing the form keeps what was typed, for each post its own.
  const [ids] = useState(createSendingIds);
  const [drafts, setDrafts] = useState<Partial<Record<string, string>>>({});
  const draft = drafts[post.id] ?? '';
  return (
    <CenteredCard visible={visible} onClose={onClose} title={t('compose.ctaMessage.title')}>
      <Fields
        post={post}
        ids={ids}
        text={draft}
        onChangeText={(text) => setDrafts((last) => ({ ...last, [post.id]: text }))}
        onClose={onClose}
      />
    </CenteredCard>
  );
}

function Fields({
  post,
  ids,
  text,
  onChangeText,
  onClose,
}: {
  post: Post;
  ids: ReturnType<typeof createSendingIds>;
  text: string;
  onChangeText: (text: string) => void;
  onClose: () => void;
}) {
  const { t } = useTranslation(['content', 'common']);
  const accountId = useSessionStore((state) => state.session?.user.id);
  const [sending, setSending] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const send = async () => {
    if (!accountId || !post.author_page_id) return;
    setSending(true);
    setError(null);
    try {
      const conversationId = await startPageConversation(post.author_page_id);
      await sendMessage({
        id: ids.idOf(conversationId, text.trim()),
        conversationId,
        type: 'TEXT',
        body: text,
        senderAccountId: accountId,
        sourcePostId: post.id,
      });
      ids.arrived();
      onChangeText('');
      onClose();
      router.push({ pathname: '/(app)/(messages)/[id]', params: { id: conversationId } });
    } catch (failure) {
      setError(errorText(failure));
    }
    setSending(false);
  };

  return (
    <>
      <TextField
        label={t('compose.ctaMessage.placeholder')}
        hideLabel
        placeholder={t('compose.ctaMessage.placeholder')}
        autoFocus
        multiline
        maxLength={MESSAGE_BODY_MAX_LENGTH}
        value={text}
        onChangeText={onChangeText}
        error={error}
      />
      <View style={styles.buttons}>
        <Button compact kind="ghost" title={t('common:cancel')} onPress={onClose} />
        <Button
          compact
          title={t('compose.ctaMessage.send')}
          busy={sending}
          disabled={!text.trim()}
          onPress={send}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
