import { PERSONAL_KEY } from '#/core/sign-out';

/** Where messages wait that were not sent before the app was closed. */
export const UNSENT_KEY = `${PERSONAL_KEY}outgoing-messages`;
