/** Visitors are sent to sign in. */
export const hasLandingPage = false;

/** A phone has the app at hand: nothing is shown before it. */
export const takeOverFirstScreen = () => ({ scrolled: 0, pressed: undefined });
export const pressControl = (_label: string) => {};
