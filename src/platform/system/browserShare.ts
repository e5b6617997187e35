/** Hands something to the browser's own way to share. False when it has none, or won't take this. */
export async function shareInBrowser(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false;
  try {
    await navigator.share(data);
    return true;
  } catch (error) {
    // Who closes it without sharing has chosen, too.
    return error instanceof Error && error.name === 'AbortError';
  }
}
