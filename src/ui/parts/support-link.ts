export const MAX_PREFILL_LENGTH = 500;

export const isHttpsUrl = (text: string) => /^https:\/\//i.test(text);

/** The chat link with a message already typed in. */
export function withPrefilledText(link: string, message?: string): string {
  const text = [...(message ?? '').trim()].slice(0, MAX_PREFILL_LENGTH).join('');
  if (!text) return link;
  try {
    return `${link}${link.includes('?') ? '&' : '?'}text=${encodeURIComponent(text)}`;
  } catch {
    // Throws for half a surrogate pair: open the chat without the message.
    return link;
  }
}
