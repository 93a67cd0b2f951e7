/** The phone never shows the landing page. */
export function ensureLandingFont(): void {}
