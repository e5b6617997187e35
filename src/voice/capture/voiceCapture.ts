import type { NoteRecording } from './recordingSoFar';
import type { TakeOutcome } from './takeFiles';

export type VoiceTakeAudio = {
  /** The recording; null where there is none. */
  uri: string | null;
  durationSec: number;
  /** What is understood by now. */
  transcript: string;
  /** All that was said, once it is understood. */
  transcriptDone: Promise<string>;
  transcriptId?: string;
};

/** A take that runs. Only the first call that ends it counts. */
export type VoiceCapture = {
  isStreaming: boolean;
  /** Gives the text, after `onFinal` was told. */
  stop(): Promise<string>;
  cancel(): Promise<void>;
  /** Ends it as a voice message. */
  finishAudio(): Promise<VoiceTakeAudio>;
};

export type TakeListener = {
  /** The text so far, while somebody speaks. */
  onPartial?: (text: string) => void;
  onFinal?: (text: string, uri?: string | null, outcome?: TakeOutcome) => void;
  /** Left out, nothing reaches the device while somebody speaks. */
  noteRecording?: NoteRecording;
  /** From 0 to 1. */
  onLevel?: (level: number) => void;
};

export const noAudio = (): VoiceTakeAudio => ({
  uri: null,
  durationSec: 0,
  transcript: '',
  transcriptDone: Promise.resolve(''),
});
