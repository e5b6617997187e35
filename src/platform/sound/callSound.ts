import { requireOptionalNativeModule, type SharedObject } from 'expo';
import { AppRegistry } from 'react-native';
import { duringSystemDialog } from '../system/appLeft';
import type { CallSound, CallSoundEvents, CallSoundOptions } from './callSoundTypes';

/** `CallSoundEvents` explains these events. */
type NativeEvents = {
  heard(event: { pcm: ArrayBuffer; hearsItself: boolean }): void;
  hold(event: { isHeld: boolean }): void;
  ended(event: { isBroken: boolean }): void;
  picture(event: { jpeg: string }): void;
  screenEnded(): void;
};

declare class NativeCallSound extends SharedObject<NativeEvents> {
  start(options: CallSoundOptions): Promise<boolean>;
  play(pcm: Uint8Array): void;
  /** Drops all queued sound. */
  hush(): void;
  /** Length of the queued sound. */
  waitingMs(): number;
  shareScreen(): Promise<boolean>;
  stopSharing(): void;
  stop(): void;
}

/** Our own module in `modules/`: no library offers Android's call mode, which cancels echo. */
const native = requireOptionalNativeModule<{ CallSound: typeof NativeCallSound }>('CallSound');

export const voiceCallSupported = (): boolean => native !== null;
export const screenShareSupported = (): boolean => native !== null;
export const voiceCallCanRunInBackground = (): boolean => native !== null;

/** The current call. An earlier call that was ended while starting may still be closing. */
let currentSound: NativeCallSound | null = null;
let finishHeadlessTask = () => {};

// Android pauses the scripts' timers in the background unless a headless task is running. The native module
// starts this task shortly after the call.
AppRegistry.registerHeadlessTask('CallSound', () => async () => {
  finishHeadlessTask();
  if (currentSound) await new Promise<void>((resolve) => (finishHeadlessTask = resolve));
});

export async function openCallSound(options: CallSoundOptions, events: CallSoundEvents): Promise<CallSound> {
  if (!native) throw new Error('This device makes no calls');
  const sound = new native.CallSound();
  sound.addListener('heard', ({ pcm, hearsItself }) => events.onHeard(new Uint8Array(pcm), hearsItself));
  sound.addListener('hold', ({ isHeld }) => events.onHold(isHeld));
  sound.addListener('ended', ({ isBroken }) => events.onEnd(isBroken));
  const close = () => {
    sound.stop();
    sound.release();
    if (currentSound !== sound) return;
    currentSound = null;
    finishHeadlessTask();
  };
  currentSound = sound;
  let background: boolean;
  try {
    background = await sound.start(options);
  } catch (error) {
    close();
    throw error;
  }
  return {
    background,
    play: (pcm) => sound.play(pcm),
    clearQueue: () => sound.hush(),
    queuedMs: () => sound.waitingMs(),
    async shareScreen(onPicture, onEnd) {
      sound.removeAllListeners('picture');
      sound.removeAllListeners('screenEnded');
      sound.addListener('picture', ({ jpeg }) => onPicture(jpeg));
      sound.addListener('screenEnded', onEnd);
      return duringSystemDialog(() => sound.shareScreen());
    },
    stopSharing: () => sound.stopSharing(),
    close,
  };
}
