/**
 * Exports an empty object, so it contributes no French strings.
 */
export default {};
