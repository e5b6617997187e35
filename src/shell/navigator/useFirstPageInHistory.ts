import { router } from 'expo-router';
import { useEffect } from 'react';
import { Platform } from 'react-native';

/**
 * The browser's history knows the page that was opened first only by its address: on the way back it would start
 * anew, without what was typed there. Any change of the router's state enters the page itself.
 */
export function useFirstPageInHistory() {
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    // The router is ready once all effects of the first drawing have run.
    const ready = setTimeout(() => router.setParams({}));
    return () => clearTimeout(ready);
  }, []);
}
