import { useIsFocused } from 'expo-router';
import { useSyncExternalStore } from 'react';
import { appState } from '@/platform/system/appState';

const isInFront = () => appState.current() === 'active';

/** Whether the user sees the page: it is the front page, and the app is in the foreground. */
export function useViewerVisible(): boolean {
  const isFocused = useIsFocused();
  return useSyncExternalStore(appState.subscribe, isInFront, isInFront) && isFocused;
}
