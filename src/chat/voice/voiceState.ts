import { createStore } from '@/lib/store';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { createSpokenTake } from '@/voice/capture/spokenTake';

/** State that is kept when the server creates the conversation of a new chat. */
export const voiceState = () => {
  const take = createSpokenTake();
  return {
    take,
    takePhase: take.phase,
    takeLevels: take.levels,
    /** Where the recording began. "new" for a chat that has no conversation yet. */
    voiceConversationId: 'new',
    /** The text to which the words are added. If it changes before they arrive, they aren't sent by themselves. */
    textBeforeWords: '',
    /** Records to a file if the microphone's sound can't be read directly. Its component is mounted when needed. */
    fallbackRecorderMounted: createStore(false),
    fallbackRecorder: null as FileRecorder | null,
  };
};
