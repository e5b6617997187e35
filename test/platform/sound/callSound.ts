import type { CallSound, CallSoundEvents, CallSoundOptions } from '@/platform/sound/callSoundTypes';

export const voiceCallSupported = () => true;
export const screenShareSupported = () => true;
export const voiceCallCanRunInBackground = () => true;

/** The sound of the last call: what it has to say, and what happens to it. */
export const callSound = {
  events: null as CallSoundEvents | null,
  isOpen: false,
  /** Of what was played, so much is still to be heard. */
  waitingMs: 0,
  /** Whether the user lets the assistant see the screen. */
  sharesScreen: true,
  isSharing: false,
  /** The next sound opens only when that is asked for. */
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
