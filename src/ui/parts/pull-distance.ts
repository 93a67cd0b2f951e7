/** How far a list has to be pulled for letting go to refresh it. */
export const PULL_TO_REFRESH_THRESHOLD = 64;
