/**
 * Holds no texts: the default export is an empty object.
 */
export default {};
