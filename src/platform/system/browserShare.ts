/**
 * Opens the browser's share dialog. False means that the data can't be shared or sharing failed; a
 * cancelled dialog counts as true.
 */
export async function shareInBrowser(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false;
  try {
    await navigator.share(data);
    return true;
  } catch (error) {
    // The user cancelled the dialog.
    return error instanceof Error && error.name === 'AbortError';
  }
}
