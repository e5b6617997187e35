import { setAudioModeAsync } from 'expo-audio';
import { createQueue } from '@/lib/queue';

/** One change after another: the end of one take must not mute the next. */
const inTurn = createQueue();

/** Phones hand out no sound of the microphone unless it was asked for. */
export const switchRecording = (on: boolean): Promise<void> =>
  inTurn(() => setAudioModeAsync({ allowsRecording: on, playsInSilentMode: on }));
