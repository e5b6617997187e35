import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect, useRef } from 'react';
import { useViewerVisible } from '@/computers/live-frame/useViewerVisible';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useBackCloses } from '@/platform/screen/layers';
import type { ScreenOrientation } from '@/platform/screen/screenOrientation';
import { hideDockedSidebar } from '@/ui/layout/dockedSidebar';
import {
  holdRotation,
  lockAppPortraitAfterLeaving,
  lockOrientation,
  turnDelayAfterArriving,
} from '@/ui/orientation/orientationPolicy';

type Display = { isFull: boolean; orientation: ScreenOrientation; leaveFullScreen: () => void };

/** Full screen and rotation of a running app. Returns whether its screen is in front. */
export function useRunnerDisplay({ isFull, orientation, leaveFullScreen }: Display): boolean {
  const isVisible = useViewerVisible();
  const navigation = useNavigation();
  const arrivedAt = useRef(0);
  const hidesBars = isFull && isVisible;
  useKeepAwakeWhile(hidesBars);
  useBackCloses(hidesBars, leaveFullScreen);

  useEffect(() => (hidesBars ? hideDockedSidebar() : undefined), [hidesBars]);
  useEffect(() => {
    navigation.setOptions({ navigationBarHidden: hidesBars, autoHideHomeIndicator: hidesBars });
  }, [navigation, hidesBars]);

  useFocusEffect(
    useCallback(() => {
      arrivedAt.current = Date.now();
      // Unlike other screens, a running app may rotate on phones.
      const release = holdRotation();
      return () => {
        release();
        lockAppPortraitAfterLeaving();
      };
    }, []),
  );
  useEffect(() => {
    if (!isVisible) return;
    let isCurrent = true;
    const timer = setTimeout(
      () => lockOrientation(orientation, () => isCurrent),
      turnDelayAfterArriving(arrivedAt.current),
    );
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [isVisible, orientation]);
  return isVisible;
}
