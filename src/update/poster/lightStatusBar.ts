import { StatusBar } from 'react-native';

/** The bar has its new colour by then, and the poster comes up under it. */
const BAR_FIRST_MS = 80;

/** Opens a poster in a modal once the status bar is light. Gives the function that gives the bar back. */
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
