/** Browsers have no status bar to change. */
export function openWithLightStatusBar(open: () => void): () => void {
  open();
  return () => {};
}
