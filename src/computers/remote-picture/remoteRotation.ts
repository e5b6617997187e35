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

/** Lets the phone turn while the page is in front: remote screens are wide. */
export function useComputerRotation(enabled = true) {
  useFocusEffect(
    useCallback(() => {
      if (!enabled) return;
      const release = holdRotation();
      const allow = () => void allowAppRotation().catch(() => {});
      allow();
      const leave = appState.subscribe((phase) => phase === 'active' && allow());
      return () => {
        leave();
        release();
        lockAppPortraitAfterLeaving();
      };
    }, [enabled]),
  );
}

/** Browsers' windows are wide as a rule. Only one that is as low as a phone on its side has no room for a header. */
const LOW_WINDOW = 500;

function isWide(): boolean {
  // A keyboard makes an upright phone's window wide, but not its screen. A browser's screen may be far larger than it.
  if (Platform.OS !== 'web') return isSideways(screenSize.screen());
  const window = screenSize.window();
  return isSideways(window) && window.height < LOW_WINDOW;
}

export const useComputerLandscape = (): boolean => useSyncExternalStore(screenSize.subscribe, isWide, isWide);
