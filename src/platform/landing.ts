/** Visitors are sent to sign in. */
export const hasLandingPage = false;
