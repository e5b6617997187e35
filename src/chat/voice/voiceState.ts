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
    voiceConversationId: 'new',
    fallbackRecorderMounted: createStore(false),
    fallbackRecorder: null as FileRecorder | null,
  };
};
