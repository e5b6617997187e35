import type { CallSound, CallSoundEvents, CallSoundOptions } from '@/platform/sound/callSoundTypes';

export const voiceCallSupported = () => true;
export const screenShareSupported = () => true;
export const voiceCallCanRunInBackground = () => true;

/** The sound of the last call: its events, and what was done with it. */
export const callSound = {
  events: null as CallSoundEvents | null,
  isOpen: false,
  /** Milliseconds of queued speech still to be played. */
  queuedMs: 0,
  /** Whether the user lets the assistant see the screen. */
  userAllowsSharing: true,
  isSharing: false,
  /** The next sound opens only when the returned function is called. */
  openLate() {
    let open = () => {};
    opening = new Promise<void>((resolve) => {
      open = resolve;
    });
    return { open };
  },
};
let opening = Promise.resolve();

export async function openCallSound(_: CallSoundOptions, events: CallSoundEvents): Promise<CallSound> {
  Object.assign(callSound, { events, isOpen: true, queuedMs: 0, isSharing: false });
  const isReady = opening;
  opening = Promise.resolve();
  await isReady;
  return {
    background: true,
    play(pcm) {
      callSound.queuedMs += pcm.length / 32;
    },
    clearQueue() {
      callSound.queuedMs = 0;
    },
    queuedMs: () => callSound.queuedMs,
    async shareScreen() {
      callSound.isSharing = callSound.userAllowsSharing;
      return callSound.userAllowsSharing;
    },
    stopSharing() {
      callSound.isSharing = false;
    },
    close() {
      callSound.isOpen = false;
    },
  };
}
