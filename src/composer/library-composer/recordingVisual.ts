import { emptyRecLevels } from '@/voice/capture/levelMeter';
import type { VoiceRelease } from '@/voice/capture/takeRules';

/** What the screen shows while the user holds the button for speaking. */
export type LibraryRecordingVisual = {
  readonly active: boolean;
  readonly levels: readonly number[];
  readonly zone: VoiceRelease | null;
};

export const emptyLibraryRecordingVisual = (): LibraryRecordingVisual => ({
  active: false,
  levels: emptyRecLevels(),
  zone: null,
});
