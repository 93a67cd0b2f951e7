/**
 * Exports an empty object, so it contributes no English text.
 */
export default {};
