export function openWithLightStatusBar(open: () => void): () => void {
  open();
  return () => {};
}
