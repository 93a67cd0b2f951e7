/**
 * Exports an empty catalog, so no key can be found in it.
 */
export default {};
