import { StatusBar } from 'react-native';

const OPEN_AFTER_MS = 80;

/**
 * Makes the status bar white before a dark page opens, so that it stays readable. Returns the function that
 * restores the status bar.
 */
export function openWithLightStatusBar(open: () => void): () => void {
  const entry = StatusBar.pushStackEntry({ barStyle: 'light-content', animated: true });
  const timer = setTimeout(open, OPEN_AFTER_MS);
  let isLight = true;
  return () => {
    if (!isLight) return;
    isLight = false;
    clearTimeout(timer);
    StatusBar.popStackEntry(entry);
  };
}
