/** The reactions to posts and messages, in the order of the picker. */
export const POST_REACTIONS = [
  { type: 'LIKE', emoji: '❤️' },
  { type: 'LOVE', emoji: '😍' },
  { type: 'HAHA', emoji: '😂' },
  { type: 'SAD', emoji: '😢' },
  { type: 'BROKEN_HEART', emoji: '💔' },
  { type: 'ANGRY', emoji: '😠' },
] as const;

export type PostReaction = (typeof POST_REACTIONS)[number]['type'];

/** Reactions that count as likes. The others are only shown to the person who reacted. */
export const POSITIVE_POST_REACTIONS: readonly PostReaction[] = ['LIKE', 'LOVE', 'HAHA'];

export const POST_REACTION_LABEL_KEYS = {
  LIKE: 'interactions:reactions.pickerLike',
  LOVE: 'interactions:reactions.pickerLove',
  HAHA: 'interactions:reactions.pickerHaha',
  SAD: 'interactions:reactions.pickerSad',
  BROKEN_HEART: 'interactions:reactions.pickerBrokenHeart',
  ANGRY: 'interactions:reactions.pickerAngry',
} as const satisfies Record<PostReaction, string>;

export function emojiForReaction(kind: string | null | undefined): string | null {
  return POST_REACTIONS.find(({ type }) => type === kind)?.emoji ?? null;
}
