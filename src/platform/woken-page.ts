/** Phones keep no pages of earlier. */
export function checkWokenPage(_isStillTrue: () => Promise<boolean>): void {}
