/** A browser has no store that is closed to its own page, so this is the plain one. */
export { storage as secureStore } from './storage.web';
