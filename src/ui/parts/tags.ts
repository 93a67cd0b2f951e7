import { stripDisallowedNameChars } from '../name-rule';

export const MAX_TAG_LENGTH = 40;

// A character of two code units is dropped rather than halved.
const cutTag = (text: string) => text.slice(0, MAX_TAG_LENGTH).replace(/[\uD800-\uDBFF]$/, '');

export function addTag(tags: readonly string[], text: string): readonly string[] {
  const tag = cutTag(text.trim());
  return tag === '' || tags.includes(tag) ? tags : [...tags, tag];
}

/** What typing or pasting `text` gives: each comma ends a tag, the rest is still being typed. */
export function typeTags(tags: readonly string[], text: string) {
  const pieces = stripDisallowedNameChars(text).split(',');
  const pending = cutTag(pieces.pop() ?? '');
  return { tags: pieces.reduce(addTag, tags), pending };
}
