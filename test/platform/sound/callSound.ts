import type { CallSound, CallSoundEvents, CallSoundOptions } from '@/platform/sound/callSoundTypes';

export const voiceCallSupported = () => true;
export const screenShareSupported = () => true;
export const voiceCallCanRunInBackground = () => true;

/** The sound of the last call: its events, and what was done with it. */
export const callSound = {
  events: null as CallSoundEvents | null,
  isOpen: false,
  /** Milliseconds of queued speech still to be played. */
  waitingMs: 0,
  /** Whether the user lets the assistant see the screen. */
  sharesScreen: true,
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
  Object.assign(callSound, { events, isOpen: true, waitingMs: 0, isSharing: false });
  const isReady = opening;
  opening = Promise.resolve();
  await isReady;
  return {
    background: true,
    play(pcm) {
      callSound.waitingMs += pcm.length / 32;
    },
    hush() {
      callSound.waitingMs = 0;
    },
    waitingMs: () => callSound.waitingMs,
    async shareScreen() {
      callSound.isSharing = callSound.sharesScreen;
      return callSound.sharesScreen;
    },
    stopSharing() {
      callSound.isSharing = false;
    },
    close() {
      callSound.isOpen = false;
    },
  };
}
