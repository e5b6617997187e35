/** Opens the browser's share dialog. Returns false if the browser has none or refuses the data. */
export async function shareInBrowser(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false;
  try {
    await navigator.share(data);
    return true;
  } catch (error) {
    // Cancelling the dialog counts as handled.
    return error instanceof Error && error.name === 'AbortError';
  }
}
