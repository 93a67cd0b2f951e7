import { nextReaction } from '#/features/reactions/reaction-counts';
import {
  emojiForReaction,
  POST_REACTIONS,
  type PostReaction,
} from '#/features/reactions/reaction-kinds';
import type { Message } from './messages';

type Reacted = Pick<Message, 'reactions' | 'my_reaction'>;

/** The numbers as they are once this kind was pressed. */
export function withReaction<M extends Reacted>(message: M, chosen: PostReaction): M {
  const { my_reaction: mine } = message;
  const next = nextReaction(mine, chosen);
  const reactions = { ...message.reactions };
  if (mine) reactions[mine] = Math.max(0, (reactions[mine] ?? 0) - 1);
  if (next) reactions[next] = (reactions[next] ?? 0) + 1;
  return { ...message, reactions, my_reaction: next };
}

/** The emojis given, and how many there are where it is more than one; nothing without any. */
export function reactionBadge({ reactions }: Pick<Reacted, 'reactions'>): string | null {
  const given = POST_REACTIONS.filter(({ type }) => (reactions[type] ?? 0) > 0);
  if (given.length === 0) return null;
  const total = given.reduce((sum, { type }) => sum + (reactions[type] ?? 0), 0);
  const emojis = given.map(({ type }) => emojiForReaction(type)).join('');
  return total > 1 ? `${emojis} ${total}` : emojis;
}
