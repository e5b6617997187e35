import { emptyRecLevels } from '@/voice/capture/levelMeter';
import type { VoiceRelease } from '@/voice/capture/takeRules';

/** What to show over the screen while the user holds the button and speaks. */
export type LibraryRecordingVisual = {
  readonly active: boolean;
  /** Levels of the microphone from 0 to 1. */
  readonly levels: readonly number[];
  /** What a release would do at the finger's position; null: send. */
  readonly zone: VoiceRelease | null;
};

export const emptyLibraryRecordingVisual = (): LibraryRecordingVisual => ({
  active: false,
  levels: emptyRecLevels(),
  zone: null,
});
