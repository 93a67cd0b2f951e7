/**
 * Sends one value at a time. Of those that come while one is under way only the last is sent, so that no late
 * answer puts back what was replaced since. Answers how the last went; nothing to calls that another one ends.
 */
export function lastWins<T>(send: (value: T) => Promise<unknown>) {
  let next: { value: T } | undefined;
  let isSending = false;
  return async (value: T): Promise<{ failure?: unknown } | undefined> => {
    next = { value };
    if (isSending) return undefined;
    isSending = true;
    let outcome: { failure?: unknown } = {};
    while (next) {
      const sent: T = next.value;
      next = undefined;
      outcome = await send(sent).then(
        () => ({}),
        (failure: unknown) => ({ failure }),
      );
    }
    isSending = false;
    return outcome;
  };
}
