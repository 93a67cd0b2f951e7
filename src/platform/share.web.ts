/** Fails where the browser has no share sheet; closing the sheet is no failure. */
export async function shareText(text: string): Promise<void> {
  try {
    await navigator.share({ text });
  } catch (error) {
    if ((error as Error).name !== 'AbortError') throw error;
  }
}
