/** How long a finger rests on a message or conversation until its menu opens. */
export const LONG_PRESS_MS = 350;
