import { PERSONAL_KEY } from '#/core/sign-out';

/** Begins the storage keys of messages that were not sent yet; the message's id ends them. */
export const UNSENT_KEY = `${PERSONAL_KEY}unsent:`;
