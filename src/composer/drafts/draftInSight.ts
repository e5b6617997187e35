import { useEffect } from 'react';
import { keyboard } from '@/platform/screen/keyboard';
import { createRest } from '@/ui/controls/fingerRest';
import { isMeantHere, isPastAnswer, isUntouched } from '@/ui/controls/meantHere';

const rest = createRest();

/**
 * A link can start the app under a finger that taps on, and what was left half written comes up later than the app:
 * until people can have seen it there, no press sends it.
 */
export function useDraftInSight(isLeft: boolean) {
  useEffect(() => {
    if (!isLeft || !isUntouched()) return;
    rest.begin();
    // A keyboard that comes up by itself brings a key that sends.
    const stop = keyboard.subscribe('show', () => {
      stop();
      if (isUntouched()) rest.begin();
    });
    return stop;
  }, [isLeft]);
}

/** Whether a press can have been meant to send what is written. */
export const isSendingMeant = (): boolean => isMeantHere() && isPastAnswer() && rest.isOver();
