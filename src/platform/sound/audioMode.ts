import { type AudioMode, setAudioModeAsync } from 'expo-audio';
import { createQueue } from '@/lib/queue';
import { announceRecording, voiceCallInProgress } from './callInProgress';
import { silenceOtherApps } from './otherApps';

/** Every change moves the sound of a phone to its loudspeaker, and ends the way in which it treats a call. */
export const changeAudioMode = async (mode: Partial<AudioMode>): Promise<void> => {
  if (!voiceCallInProgress()) await setAudioModeAsync(mode);
};

/** One change after another: the end of one take must not mute the next. */
const inTurn = createQueue();

/** Phones hand out no sound of the microphone unless it was asked for. */
export function switchRecording(on: boolean): Promise<void> {
  if (on) announceRecording();
  return inTurn(() => {
    // A call sees to it by itself.
    silenceOtherApps(on && !voiceCallInProgress());
    return changeAudioMode({ allowsRecording: on, playsInSilentMode: on });
  });
}
