/**
 * Exports an object without keys, so nesting it gives an empty branch.
 */
export default {};
