/*
 * Records into a file and hands it over once the take ends. A timer feeds the level meter
 * meanwhile. `stop`, `cancel` and `finishAudio` share `end`, which stops the recorder and either
 * returns the file or deletes it; `hasEnded` lets just the first of them do so.
 */
import { api } from '@/api/api';
import { removeFile } from '@/platform/files/fileSystem';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { createLevelMeter } from './levelMeter';
import { leaveRecordingMode } from './prepareCapture';
import { transcribeTake } from './takeFiles';
import { VOICE_TOO_SHORT, voiceTakeIsTooShort } from './takeRules';
import { noAudio, type TakeListener, type VoiceCapture } from './voiceCapture';

const METER_MS = 100;

/** Records into a file that is transcribed afterwards, where live text isn't possible. */
export async function startSyncFallback(
  recorder: FileRecorder,
  language: string,
  takeId: string,
  { onFinal, onLevel }: TakeListener,
): Promise<VoiceCapture> {
  await recorder.prepare();
  recorder.record();
  const meter = createLevelMeter();
  const meterTimer = setInterval(() => {
    // Without a listener, the recorder isn't even asked for its level.
    if (!onLevel) return;
    const { level } = recorder.status();
    if (typeof level === 'number') onLevel(meter(level));
  }, METER_MS);
  let hasEnded = false;

  async function end({ isWanted = true } = {}): Promise<{ uri: string | null; ms: number }> {
    // Set before the first `await`, so that a second call made meanwhile returns at once.
    hasEnded = true;
    clearInterval(meterTimer);
    // Read before `stop`, while the recorder still runs.
    const { durationMs: ms } = recorder.status();
    // A failed stop must not keep the device in recording mode or leave the file undeleted.
    await recorder.stop().catch(() => {});
    await leaveRecordingMode();
    const uri = recorder.uri();
    if (uri && isWanted && !voiceTakeIsTooShort(ms)) return { uri, ms };
    if (uri) await removeFile(uri).catch(() => {});
    return { uri: null, ms };
  }

  return {
    isStreaming: false,
    async stop() {
      if (hasEnded) return '';
      const { uri } = await end();
      if (!uri) {
        // `onFinal` is told even without a recording, so the listener learns that the take is
        // over.
        onFinal?.('');
        return '';
      }
      const transcription = await transcribeTake(uri, language, takeId);
      onFinal?.(transcription.text, transcription.uri, transcription.outcome);
      return transcription.text;
    },
    async cancel() {
      if (hasEnded) return;
      await end({ isWanted: false });
      onFinal?.('');
    },
    async finishAudio() {
      if (hasEnded) return noAudio();
      const { uri, ms } = await end();
      const durationSec = ms / 1000;
      // The file is deleted: this `uri` only tells why there is none.
      if (voiceTakeIsTooShort(ms)) return { ...noAudio(), uri: VOICE_TOO_SHORT, durationSec };
      if (!uri) return noAudio();
      // Not awaited: the sound can be sent before its text arrives. A failed request gives an
      // empty text, so `transcriptDone` doesn't reject.
      const transcriptDone = api.transcribe(uri, language, takeId).then(
        (text) => text.trim(),
        () => '',
      );
      return { uri, durationSec, transcript: '', transcriptDone, transcriptId: takeId };
    },
  };
}
