const clearers: (() => void)[] = [];

/**
 * Registers what to empty when a person leaves: every store and cache that outlives its screen and
 * holds something of theirs.
 */
export function onPersonLeaves(clear: () => void): void {
  clearers.push(clear);
}

/** Empties all that was registered: after a sign-out, and when another person signs in. */
export function forgetPerson(): void {
  for (const clear of clearers) clear();
}
