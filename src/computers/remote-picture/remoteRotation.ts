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

// A keyboard makes an upright phone's window wide, but not its screen. A browser's screen may be far larger than it.
const isWide = () => isSideways(Platform.OS === 'web' ? screenSize.window() : screenSize.screen());

export const useComputerLandscape = (): boolean => useSyncExternalStore(screenSize.subscribe, isWide, isWide);
