import type { NoteRecording } from './partialRecording';
import type { TakeOutcome } from './takeFiles';

export type VoiceTakeAudio = {
  /** The recording, or `VOICE_TOO_SHORT` in place of one. */
  uri: string | null;
  durationSec: number;
  /** May be incomplete. `transcriptDone` resolves to the whole text. */
  transcript: string;
  transcriptDone: Promise<string>;
  transcriptId?: string;
};

/** Only the first call that ends the recording has an effect. */
export type VoiceCapture = {
  isStreaming: boolean;
  stop(): Promise<string>;
  cancel(): Promise<void>;
  finishAudio(): Promise<VoiceTakeAudio>;
};

export type TakeListener = {
  onPartial?: (text: string) => void;
  /** `uri` is given if the recording couldn't be transcribed, so that it can be tried again. */
  onFinal?: (text: string, uri?: string | null, outcome?: TakeOutcome) => void;
  /** If missing, nothing is written to the device before the recording ends. */
  noteRecording?: NoteRecording;
  onLevel?: (level: number) => void;
};

export const noAudio = (): VoiceTakeAudio => ({
  uri: null,
  durationSec: 0,
  transcript: '',
  transcriptDone: Promise.resolve(''),
});
