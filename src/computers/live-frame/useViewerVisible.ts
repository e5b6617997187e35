import { useIsFocused } from 'expo-router';
import { useSyncExternalStore } from 'react';
import { appState } from '@/platform/system/appState';

const isInFront = () => appState.current() === 'active';

/** True while the page is on top and the app is in front. */
export function useViewerVisible(): boolean {
  const isFocused = useIsFocused();
  return useSyncExternalStore(appState.subscribe, isInFront, isInFront) && isFocused;
}
