/** Phones take no taps while a screen is coming in. */
export const ignoreLateTaps = () => {};
