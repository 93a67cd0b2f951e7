/**
 * Exports an empty object, so no English keys come from here.
 */
export default {};
