import type { KeptDraft, KeptTake } from '@/composer/drafts/composerDrafts';
import { createStore } from '@/lib/store';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { emptyRecLevels } from '@/voice/capture/levelMeter';
import type { TakePhase, TakeRelease } from '@/voice/capture/takeRules';
import type { VoiceCapture } from '@/voice/capture/voiceCapture';

export type VoiceTake = {
  conversationId: string;
  /** Missing until the microphone is open. */
  handle: VoiceCapture | null;
  permissionPending: boolean;
  release: TakeRelease | null;
  /** The message as it was when the take began. */
  base: string;
};

/** Speaking instead of typing. It goes on while a new chat gets its conversation. */
export const voiceState = (kept: KeptDraft | null) => ({
  takePhase: createStore<TakePhase>('idle'),
  takeLevels: createStore(emptyRecLevels()),
  voiceTake: null as VoiceTake | null,
  keptTake: createStore<KeptTake | null>(kept?.take ?? null),
  retakeBusy: createStore(false),
  fallbackRecorderMounted: createStore(false),
  fallbackRecorder: null as FileRecorder | null,
});
