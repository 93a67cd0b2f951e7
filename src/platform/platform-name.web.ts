/**
 * Names the browser's build, where the phone's says `android`.
 */
export const platformName = 'web';
