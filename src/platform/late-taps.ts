/** Phones take no taps while a screen is coming in. */
export const ignoreLateTaps = () => {};

/** Their back button goes through the app itself. */
export const onBrowserBack = (_listener: () => void) => () => {};
