/**
 * Holds no texts itself: the default export is an empty object.
 */
export default {};
