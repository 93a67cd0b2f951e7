import { storage } from '#/platform/storage';

/**
 * Begins the storage key of everything that a person may read and others may not. It is removed by
 * this name at every sign-out, whatever code was loaded and whichever tab it happened in.
 */
export const PERSONAL_KEY = 'dedevav:person:';

export const forgetStoredContent = () =>
  void storage.removeAll(PERSONAL_KEY).catch(() => undefined);

const clearers: (() => void)[] = [];

/**
 * Registers a function that is called when a person signs out. Every store and cache that holds
 * their data and outlives its screen needs one.
 */
export function onPersonLeaves(clear: () => void): void {
  clearers.push(clear);
}

/** Empties all that was registered: after a sign-out, and when another person signs in. */
export function forgetPerson(): void {
  forgetStoredContent();
  for (const clear of clearers) clear();
}
