import { useIsFocused } from 'expo-router';
import { useSyncExternalStore } from 'react';
import { appState } from '@/platform/system/appState';

const isInFront = () => appState.current() === 'active';

export function useViewerVisible(): boolean {
  const isFocused = useIsFocused();
  return useSyncExternalStore(appState.subscribe, isInFront, isInFront) && isFocused;
}
