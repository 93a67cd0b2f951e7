interface Part<M> {
  /** The oldest first. */
  messages: M[];
  hasOlder: boolean;
}

/**
 * What was read since a moment, in the place of what was shown from there on. A full read may leave a gap
 * to what is older: then only what was read is sure to be whole.
 */
export function joinThread<M extends { id: string; created_at: string }>(
  shown: Part<M> | undefined,
  read: M[],
  since: string | undefined,
  limit: number,
): Part<M> {
  const isFull = read.length === limit;
  const start = isFull ? read[0] : undefined;
  const isJoined = !start || shown?.messages.some(({ id }) => id === start.id);
  if (!shown || !since || !isJoined) return { messages: read, hasOlder: isFull };
  const from = start?.created_at ?? since;
  const older = shown.messages.filter((message) => message.created_at < from);
  return { messages: [...older, ...read], hasOlder: shown.hasOlder };
}
