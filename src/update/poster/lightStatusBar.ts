import { StatusBar } from 'react-native';

const BAR_FIRST_MS = 80;

/** Returns the function that restores the status bar. */
export function openWithLightStatusBar(open: () => void): () => void {
  const entry = StatusBar.pushStackEntry({ barStyle: 'light-content', animated: true });
  const timer = setTimeout(open, BAR_FIRST_MS);
  let isLight = true;
  return () => {
    if (!isLight) return;
    isLight = false;
    clearTimeout(timer);
    StatusBar.popStackEntry(entry);
  };
}
