import { api } from '@/api/api';
import { removeFile } from '@/platform/files/fileSystem';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { createLevelMeter } from './levelMeter';
import { leaveRecordingMode } from './prepareCapture';
import { wordsOfTake } from './takeFiles';
import { VOICE_TOO_SHORT, voiceTakeIsTooShort } from './takeRules';
import { noAudio, type TakeListener, type VoiceCapture } from './voiceCapture';

const METER_MS = 100;

export async function startSyncFallback(
  recorder: FileRecorder,
  language: string,
  takeId: string,
  { onFinal, onLevel }: TakeListener,
): Promise<VoiceCapture> {
  await recorder.prepare();
  recorder.record();
  const meter = createLevelMeter();
  const metering = setInterval(() => {
    const level = onLevel && recorder.status().level;
    if (typeof level === 'number') onLevel?.(meter(level));
  }, METER_MS);
  let ended = false;

  async function end({ isWanted = true } = {}): Promise<{ uri: string | null; ms: number }> {
    ended = true;
    clearInterval(metering);
    const { durationMs: ms } = recorder.status();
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
      if (ended) return '';
      const { uri } = await end();
      if (!uri) {
        onFinal?.('');
        return '';
      }
      const words = await wordsOfTake(uri, language, takeId);
      onFinal?.(words.text, words.uri, words.outcome);
      return words.text;
    },
    async cancel() {
      if (ended) return;
      await end({ isWanted: false });
      onFinal?.('');
    },
    async finishAudio() {
      if (ended) return noAudio();
      const { uri, ms } = await end();
      const durationSec = ms / 1000;
      if (voiceTakeIsTooShort(ms)) return { ...noAudio(), uri: VOICE_TOO_SHORT, durationSec };
      if (!uri) return noAudio();
      const transcriptDone = api.transcribe(uri, language, takeId).then(
        (text) => text.trim(),
        () => '',
      );
      return { uri, durationSec, transcript: '', transcriptDone, transcriptId: takeId };
    },
  };
}
