import { useFocusEffect } from 'expo-router';
import { useCallback, useSyncExternalStore } from 'react';
import { Platform } from 'react-native';
import { screenSize } from '@/platform/screen/screenSize';
import { appState } from '@/platform/system/appState';
import {
  allowAppRotation,
  holdRotation,
  lockAppPortraitAfterLeaving,
} from '@/ui/orientation/orientationPolicy';
import { isSideways } from '@/ui/orientation/turnTiming';

/** Lets the page turn with the phone, while the rest of the app stays upright. */
export function useComputerRotation(enabled = true) {
  useFocusEffect(
    useCallback(() => {
      if (!enabled) return;
      const release = holdRotation();
      const allow = () => void allowAppRotation().catch(() => {});
      allow();
      const unsubscribe = appState.subscribe((phase) => phase === 'active' && allow());
      return () => {
        unsubscribe();
        release();
        lockAppPortraitAfterLeaving();
      };
    }, [enabled]),
  );
}

/** Browser windows are usually wide. Only a window lower than this has no room for a header. */
const LOW_WINDOW = 500;

function isWide(): boolean {
  // An open keyboard makes a phone's window wider than high, so the phone's screen counts. On the web the
  // window counts, because the screen may be much larger.
  if (Platform.OS !== 'web') return isSideways(screenSize.screen());
  const window = screenSize.window();
  return isSideways(window) && window.height < LOW_WINDOW;
}

/** Whether the page should use the layout for a phone held sideways. */
export const useComputerLandscape = (): boolean => useSyncExternalStore(screenSize.subscribe, isWide, isWide);
