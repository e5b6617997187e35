import { router } from 'expo-router';
import { useEffect } from 'react';
import { Platform } from 'react-native';

/**
 * Without a stored state, Back to the first page would reload the page and lose typed text. Any change of the
 * parameters makes the router store its state.
 */
export function useFirstPageInHistory() {
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    // The router is ready once all effects of the first render have run.
    const ready = setTimeout(() => router.setParams({}));
    return () => clearTimeout(ready);
  }, []);
}
