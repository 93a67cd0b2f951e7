/** The site greets visitors at its start address. */
export const hasLandingPage = true;
