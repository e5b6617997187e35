import type { KeptDraft, KeptTake } from '@/composer/drafts/composerDrafts';
import { createStore } from '@/lib/store';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { createSpokenTake } from '@/voice/capture/spokenTake';

/** State that is kept when the server creates the conversation of a new chat. */
export const voiceState = (kept: KeptDraft | null) => {
  const take = createSpokenTake();
  return {
    take,
    takePhase: take.phase,
    takeLevels: take.levels,
    speaksIn: 'new',
    keptTake: createStore<KeptTake | null>(kept?.take ?? null),
    retakeBusy: createStore(false),
    fallbackRecorderMounted: createStore(false),
    fallbackRecorder: null as FileRecorder | null,
  };
};
