import { emptyRecLevels } from '@/voice/capture/levelMeter';
import type { ReleaseZone } from '@/voice/capture/takeRules';

/** What the screen shows while the user holds the button for speaking. */
export type LibraryRecordingVisual = {
  readonly active: boolean;
  readonly levels: readonly number[];
  readonly zone: ReleaseZone | null;
};

export const emptyLibraryRecordingVisual = (): LibraryRecordingVisual => ({
  active: false,
  levels: emptyRecLevels(),
  zone: null,
});
