/** The rest is fetched when a screen is opened: strangers read only the start page. */
export const hasAllTexts = false;
export { default as frenchAtStart } from './fr/first';
