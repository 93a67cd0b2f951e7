import { useTranslation } from 'react-i18next';
import { type AuthorDirectory, authorId, authorKey } from '#/core/authors';
import { type Conversation, counterpartOf } from './conversations';

/** How a conversation is called and pictured: like whom it is with. */
export function useConversationLook(conversation: Conversation, authors: AuthorDirectory) {
  const { t } = useTranslation('messaging');
  const ref = counterpartOf(conversation);
  if (!ref) return { name: conversation.title ?? t('list.fallbackGroupTitle'), ref };
  const author = authors[authorKey(ref)];
  return {
    ref,
    name: author?.name ?? t('list.fallbackTitle'),
    isPremium: author?.isPremium ?? false,
    avatar: { uri: author?.avatarUrl, seed: authorId(ref) },
  };
}

export type ConversationLook = ReturnType<typeof useConversationLook>;
