/** A browser's own bars stay as they are. */
export function openWithLightStatusBar(open: () => void): () => void {
  open();
  return () => {};
}
