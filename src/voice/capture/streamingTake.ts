import { createPcmCapture } from '@/platform/sound/pcmCapture';
import { createLevelMeter, pcmDb } from './levelMeter';
import { partialRecording } from './partialRecording';
import { leaveRecordingMode } from './prepareCapture';
import { openSpeechSocket, wsUrl } from './speechSocket';
import { type TakeOutcome, wordsOfTake, writeTakeWav } from './takeFiles';
import type { TakeReport } from './takeReport';
import { noAudio, type TakeListener, type VoiceCapture } from './voiceCapture';

const SOUND_WITHIN_MS = 2500;
const BYTES_PER_SECOND = 32_000;

export async function startNativeStream(
  language: string,
  takeId: string,
  report: TakeReport,
  { onPartial, onFinal, onLevel, noteRecording }: TakeListener,
): Promise<VoiceCapture> {
  const meter = createLevelMeter();
  let chunks: Uint8Array[] = [];
  const soFar = noteRecording && partialRecording(noteRecording);
  let ended = false;
  let cancelled = false;
  let restart: ReturnType<typeof setTimeout> | undefined;

  const socket = openSpeechSocket(wsUrl(language, takeId), {
    onOpen() {
      report.mark('ws');
      if (chunks.length) socket.sendReport(report.message());
    },
    onText: (text) => !cancelled && onPartial?.(text),
  });

  const capture = createPcmCapture((pcm) => {
    if (ended) return;
    if (!chunks.length) {
      report.mark('pcm');
      clearTimeout(restart);
    }
    chunks.push(pcm);
    soFar?.add(pcm);
    onLevel?.(meter(pcmDb(pcm)));
    socket.send(pcm);
    if (chunks.length === 1) socket.sendReport(report.message());
  });
  const halt = () => {
    ended = true;
    clearTimeout(restart);
    capture.stop();
  };

  try {
    await capture.start();
  } catch (error) {
    halt();
    socket.close();
    throw error;
  }
  report.mark('native');
  // Some phones start to record without sound, and work after a restart of the recording.
  const startAgain = () => {
    report.note('restart', 1);
    capture.stop();
    capture.start().catch(() => {});
  };
  if (!chunks.length) restart = setTimeout(startAgain, SOUND_WITHIN_MS);

  type Result = [text: string, uri: string | null, outcome: TakeOutcome];

  async function findWords(heard: string): Promise<Result> {
    const recording = socket.mayLackWords() ? await writeTakeWav(chunks) : null;
    if (!recording) return [heard, null, heard ? 'ok' : 'silent'];
    const { text, uri, outcome } = await wordsOfTake(recording, language, takeId);
    return outcome === 'silent' && heard ? [heard, null, 'ok'] : [text, uri, outcome];
  }

  return {
    isStreaming: true,
    async stop() {
      if (ended) return cancelled ? '' : socket.final();
      halt();
      socket.sendReport(report.message(), true);
      const heard = (await socket.end()).trim();
      void leaveRecordingMode();
      const result: Result = heard && !socket.mayLackWords() ? [heard, null, 'ok'] : await findWords(heard);
      chunks = [];
      onFinal?.(...result);
      soFar?.end();
      return result[0];
    },
    async cancel() {
      if (ended) return;
      cancelled = true;
      halt();
      chunks = [];
      soFar?.end();
      socket.close();
      void leaveRecordingMode();
    },
    async finishAudio() {
      if (ended) return noAudio();
      halt();
      socket.sendReport(report.message(), true);
      const transcriptDone = socket.end({ thenClose: false }).then((text) => text.trim());
      const bytes = chunks.reduce((length, chunk) => length + chunk.length, 0);
      const uri = await writeTakeWav(chunks);
      chunks = [];
      soFar?.end();
      void leaveRecordingMode();
      const transcript = socket.final().trim();
      const durationSec = uri ? bytes / BYTES_PER_SECOND : 0;
      return { uri, durationSec, transcript, transcriptDone, transcriptId: takeId };
    },
  };
}
