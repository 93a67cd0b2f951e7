/**
 * For how long a function that the scheduler calls goes on taking work. It calls again every minute, and the
 * hosted runtime ends what takes much longer than that, after which things already sent would go out again.
 */
export const ROUND_MS = 50_000;
