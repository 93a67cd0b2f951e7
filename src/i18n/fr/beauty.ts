/**
 * Exports an empty object, so no text comes from here.
 */
export default {};
