import { useRouter } from 'expo-router';
import { useRef } from 'react';
import { openAppSection } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { turnUprightBeforeLeaving } from '@/ui/orientation/orientationPolicy';

/** Further taps on the back button are ignored while the screen closes. */
const IGNORE_TAPS_MS = 2000;

export function useLeaveRunner(isSignedIn: boolean): () => void {
  const router = useRouter();
  const isLeaving = useRef(false);
  const leave = useGoBackOr(() => (isSignedIn ? openAppSection('/(tabs)/files') : router.replace('/')));
  return () => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    void turnUprightBeforeLeaving()
      .catch(() => {})
      .then(leave)
      .finally(() =>
        setTimeout(() => {
          isLeaving.current = false;
        }, IGNORE_TAPS_MS),
      );
  };
}
