import { emptyRecLevels } from '@/voice/capture/levelMeter';
import type { VoiceRelease } from '@/voice/capture/takeRules';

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
