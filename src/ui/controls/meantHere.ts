import { isAsking, onAppReturn } from '@/platform/system/appLeft';
import { onceReadable } from './unread';

/** Set until the finger rests: another app, as a game, can bring this one up under one that taps on. */
let stopWaiting: (() => void) | null = null;

function awaitRest() {
  stopWaiting?.();
  stopWaiting = onceReadable(() => {
    stopWaiting = null;
  });
}

// Who has answered the system, or picked a photo, means what they tap next.
onAppReturn(() => {
  if (!isAsking()) awaitRest();
});

/** Whether a press, also of the keyboard's "send", can have been meant for this app. */
export function isMeantHere(): boolean {
  if (stopWaiting) awaitRest();
  return stopWaiting === null;
}
