/**
 * Supplies no English text, as its default export has no keys.
 */
export default {};
