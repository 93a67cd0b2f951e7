/**
 * "Back" may wake a page as it was left, from before a sign-out too. Nothing of it shows until it is known to be
 * still true; else it begins anew.
 */
export function checkWokenPage(isStillTrue: () => Promise<boolean>): void {
  globalThis.addEventListener?.('pageshow', async ({ persisted }) => {
    if (!persisted) return;
    const { style } = document.documentElement;
    style.visibility = 'hidden';
    if (await isStillTrue()) style.visibility = '';
    else location.reload();
  });
}
