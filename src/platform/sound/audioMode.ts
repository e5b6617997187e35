import { type AudioMode, setAudioModeAsync } from 'expo-audio';
import { createQueue } from '@/lib/queue';
import { announceRecording, voiceCallInProgress } from './callInProgress';
import { silenceOtherApps } from './otherApps';

/**
 * Does nothing during a call, because Android would move the call to the loudspeaker and end its echo
 * cancellation.
 */
export const changeAudioMode = async (mode: Partial<AudioMode>): Promise<void> => {
  if (!voiceCallInProgress()) await setAudioModeAsync(mode);
};

/** Runs changes one after another, so that the end of one recording can't mute the next. */
const runInTurn = createQueue();

/** Phones deliver no sound from the microphone until recording is switched on. */
export function switchRecording(on: boolean): Promise<void> {
  if (on) announceRecording();
  return runInTurn(() => {
    // A call already pauses other apps.
    silenceOtherApps(on && !voiceCallInProgress());
    return changeAudioMode({ allowsRecording: on, playsInSilentMode: on });
  });
}
