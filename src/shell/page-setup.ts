/** A phone has no page to set up. */
export {};
