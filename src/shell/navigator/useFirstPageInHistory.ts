import { router } from 'expo-router';
import { useEffect } from 'react';
import { Platform } from 'react-native';

/**
 * The browser's history contains only the address of the first page, so that Back would load the page anew
 * and lose typed text. Any change of the router's state stores the page itself.
 */
export function useFirstPageInHistory() {
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    // The router is ready once all effects of the first render have run.
    const ready = setTimeout(() => router.setParams({}));
    return () => clearTimeout(ready);
  }, []);
}
