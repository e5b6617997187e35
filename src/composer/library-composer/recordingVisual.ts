import { emptyRecLevels } from '@/voice/capture/levelMeter';
import type { VoiceRelease } from '@/voice/capture/takeRules';

/** What a host shows over its screen while somebody holds the pad and speaks. */
export type LibraryRecordingVisual = {
  readonly active: boolean;
  /** The latest levels of the microphone, from 0 to 1. */
  readonly levels: readonly number[];
  /** What letting go would mean here; null: it sends. */
  readonly zone: VoiceRelease | null;
};

export const emptyLibraryRecordingVisual = (): LibraryRecordingVisual => ({
  active: false,
  levels: emptyRecLevels(),
  zone: null,
});
