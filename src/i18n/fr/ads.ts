/**
 * Exports an empty object, so this module contributes no strings.
 */
export default {};
