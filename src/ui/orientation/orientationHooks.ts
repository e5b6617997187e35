import { useEffect, useState } from 'react';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { screenSize } from '@/platform/screen/screenSize';
import { appState } from '@/platform/system/appState';
import { allowAppRotation, holdRotation, isPhone, lockAppPortrait } from './orientationPolicy';

/** Keeps the app upright on phones. Tablets, and phones that unfold to one, turn freely. */
export function usePhonePortrait() {
  useEffect(() => {
    let wasPhone = isPhone();
    if (wasPhone) lockAppPortrait();
    return combineUnsubscribes(
      appState.subscribe((phase) => {
        if (phase === 'active' && isPhone()) lockAppPortrait();
      }),
      screenSize.subscribe(() => {
        if (isPhone() === wasPhone) return;
        wasPhone = !wasPhone;
        lockAppPortrait();
      }),
    );
  }, []);
}

/** Lets a phone turn while a video or picture fills the screen. */
export function useFullscreenRotation() {
  const [rotation] = useState(() => {
    let release: (() => void) | null = null;
    return {
      enter(): Promise<void> {
        release ??= holdRotation();
        return allowAppRotation().catch(() => {});
      },
      exit() {
        if (!release) return;
        release();
        release = null;
        lockAppPortrait();
      },
    };
  });
  useEffect(() => rotation.exit, [rotation]);
  return rotation;
}
