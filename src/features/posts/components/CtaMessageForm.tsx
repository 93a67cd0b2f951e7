import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { createSendingIds } from '#/core/sending-ids';
import { useAccountId } from '#/core/session';
import { MESSAGE_BODY_MAX_LENGTH, sendMessage } from '#/features/messaging/send';
import { startPageConversation } from '#/features/messaging/start';
import { CenteredCard } from '#/ui/CenteredCard';
import { FormButtons } from '#/ui/FormButtons';
import { TextField } from '#/ui/TextField';
import { useAction } from '#/ui/use-action';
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
  const { t } = useTranslation('content');
  const accountId = useAccountId();
  const navigation = useNavigation();
  const send = useAction(async () => {
    if (!accountId || !post.author_page_id) return;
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
    if (!navigation.isFocused()) return;
    router.push({ pathname: '/(app)/(messages)/[id]', params: { id: conversationId } });
  });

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
        error={send.error}
      />
      <FormButtons
        saveTitle={t('compose.ctaMessage.send')}
        busy={send.busy}
        disabled={!text.trim()}
        onCancel={onClose}
        onSave={send.run}
      />
    </>
  );
}
