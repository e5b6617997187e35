/*
 * Records PCM chunks, sends each one to a speech socket at once and keeps it in memory. If the
 * socket may have missed something, `stop` writes the kept chunks to a WAV file and has it
 * transcribed as a whole. The three methods that end a recording share `hasEnded`, so the first of
 * them stops the recorder and later chunks are dropped.
 */
import { createPcmCapture } from '@/platform/sound/pcmCapture';
import { createLevelMeter, pcmDb } from './levelMeter';
import { partialRecording } from './partialRecording';
import { leaveRecordingMode } from './prepareCapture';
import { openSpeechSocket, wsUrl } from './speechSocket';
import { type TakeOutcome, transcribeTake, writeTakeWav } from './takeFiles';
import type { TakeReport } from './takeReport';
import { noAudio, type TakeListener, type VoiceCapture } from './voiceCapture';

const FIRST_SOUND_MS = 2500;
/**
 * Turns a number of bytes into a duration: 96,000 bytes are 3 seconds.
 */
const BYTES_PER_SECOND = 32_000;

/** Sends the recording while the user speaks, and gets the text at the same time. */
export async function startNativeStream(
  language: string,
  takeId: string,
  report: TakeReport,
  { onPartial, onFinal, onLevel, noteRecording }: TakeListener,
): Promise<VoiceCapture> {
  const meter = createLevelMeter();
  let chunks: Uint8Array[] = [];
  const partialFile = noteRecording && partialRecording(noteRecording);
  let hasEnded = false;
  let cancelled = false;
  let restartTimer: ReturnType<typeof setTimeout> | undefined;

  const socket = openSpeechSocket(wsUrl(language, takeId), {
    onOpen() {
      report.mark('ws');
      // If sound came before the connection, the report goes out now and contains both times.
      // Otherwise the first chunk sends it.
      if (chunks.length) socket.sendReport(report.message());
    },
    onText: (text) => !cancelled && onPartial?.(text),
  });

  const capture = createPcmCapture((pcm) => {
    // A late chunk must not get in: the recording may already be written and `chunks` emptied.
    if (hasEnded) return;
    if (!chunks.length) {
      report.mark('pcm');
      clearTimeout(restartTimer);
    }
    chunks.push(pcm);
    partialFile?.add(pcm);
    const level = meter(pcmDb(pcm));
    onLevel?.(level);
    socket.send(pcm, { isSilent: level === 0 });
    if (chunks.length === 1) socket.sendReport(report.message());
  });
  const stopCapture = () => {
    // Set before the recorder stops, so that chunks delivered while it stops are ignored.
    hasEnded = true;
    clearTimeout(restartTimer);
    capture.stop();
  };

  try {
    await capture.start();
  } catch (error) {
    stopCapture();
    socket.close();
    throw error;
  }
  report.mark('native');
  // Some phones start to record without sound, and work after a restart of the recording.
  const restartCapture = () => {
    report.note('restart', 1);
    capture.stop();
    capture.start().catch(() => {});
  };
  // Sound may have arrived while `start` was awaited. Its `clearTimeout` found no timer then, so a
  // timer set now would interrupt a working recording.
  if (!chunks.length) restartTimer = setTimeout(restartCapture, FIRST_SOUND_MS);

  type Result = [text: string, uri: string | null, outcome: TakeOutcome];

  /** If some sound or text may be missing, the whole recording is transcribed again. */
  async function finalResult(streamedText: string): Promise<Result> {
    const recording = socket.mayBeIncomplete() ? await writeTakeWav(chunks) : null;
    // No file was needed, or none could be written, for example because the sound was too short.
    // The streamed text then counts as it is.
    if (!recording) return [streamedText, null, streamedText ? 'ok' : 'silent'];
    const { text, uri, outcome } = await transcribeTake(recording, language, takeId);
    // A second pass without words doesn't erase the streamed text: "hello" and `silent` become
    // "hello" and `ok`.
    return outcome === 'silent' && streamedText ? [streamedText, null, 'ok'] : [text, uri, outcome];
  }

  return {
    isStreaming: true,
    async stop() {
      // A repeated call gets the text again without another `onFinal`, or nothing after `cancel`.
      if (hasEnded) return cancelled ? '' : socket.final();
      stopCapture();
      socket.sendReport(report.message(), { queueIfConnecting: true });
      const streamedText = (await socket.end()).trim();
      void leaveRecordingMode();
      const result = await finalResult(streamedText);
      // Emptied only now, because `finalResult` may still need the chunks for the file.
      chunks = [];
      onFinal?.(...result);
      partialFile?.end();
      return result[0];
    },
    async cancel() {
      if (hasEnded) return;
      cancelled = true;
      stopCapture();
      chunks = [];
      partialFile?.end();
      socket.close();
      void leaveRecordingMode();
    },
    async finishAudio() {
      if (hasEnded) return noAudio();
      stopCapture();
      socket.sendReport(report.message(), { queueIfConnecting: true });
      // Not awaited, so the caller gets the file without waiting for the last words.
      const transcriptDone = socket.end({ closeOnTimeout: false }).then((text) => text.trim());
      const bytes = chunks.reduce((length, chunk) => length + chunk.length, 0);
      const uri = await writeTakeWav(chunks);
      chunks = [];
      partialFile?.end();
      void leaveRecordingMode();
      const transcript = socket.final().trim();
      // Without a file the duration is 0, even if some sound was received.
      const durationSec = uri ? bytes / BYTES_PER_SECOND : 0;
      return { uri, durationSec, transcript, transcriptDone, transcriptId: takeId };
    },
  };
}
