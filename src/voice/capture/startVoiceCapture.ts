/*
 * Starts one voice recording and returns the handle that ends it. The permission comes first, then
 * the switch of the audio mode, and the times of these steps go into a report that the streaming
 * attempt continues. Streaming is tried first where it is possible and wanted. If it throws, its
 * error is noted and the file recorder takes over with the same take ID.
 */
import { pause } from '@/lib/pause';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { voiceCaptureSupportsStreaming } from '@/platform/sound/pcmCapture';
import { captureException } from '@/platform/system/crashReports';
import { randomUuid } from '@/platform/system/random';
import { startSyncFallback } from './fileTake';
import {
  allowRecording,
  ensureRecordingPermission,
  leaveRecordingMode,
  type PermissionOptions,
} from './prepareCapture';
import { startNativeStream } from './streamingTake';
import { errorNote, openTakeReport } from './takeReport';
import type { TakeListener, VoiceCapture } from './voiceCapture';

/**
 * 30 pauses of 50 ms make a wait of about 1.5 seconds. The recorder is read 31 times, because the
 * last read comes after the last pause.
 */
const RECORDER_ATTEMPTS = 30;
const RECORDER_PAUSE_MS = 50;

export type VoiceCaptureOptions = TakeListener &
  PermissionOptions & {
    language?: string;
    preferFileCapture?: boolean;
    /** When the user touched the button, in ms. */
    tapAt?: number;
    /** The error of the first attempt. */
    retryOf?: string;
  };

/** The view that provides the recorder may not be mounted yet. */
async function waitForRecorder(read: () => FileRecorder | null): Promise<FileRecorder> {
  for (let attemptsLeft = RECORDER_ATTEMPTS; ; attemptsLeft -= 1) {
    const recorder = read();
    if (recorder) return recorder;
    if (!attemptsLeft) throw new Error('voice-fallback-unavailable');
    await pause(RECORDER_PAUSE_MS);
  }
}

/** Uses live text if the phone supports it. After the start, only `onFinal` reports problems. */
export async function startVoiceCapture(
  options: VoiceCaptureOptions,
  fallbackRecorder: () => FileRecorder | null,
): Promise<VoiceCapture> {
  // An empty language counts as missing, too.
  const language = options.language || 'zh-CN';
  const report = openTakeReport(options);
  await ensureRecordingPermission(options);
  report.mark('perm');
  const mayRecord = await allowRecording(report);
  report.mark('mode');
  const takeId = randomUuid();

  if (!options.preferFileCapture && voiceCaptureSupportsStreaming()) {
    try {
      return await startNativeStream(language, takeId, report, options);
    } catch (error) {
      report.note('native', errorNote(error));
      captureException(error);
    }
  }
  try {
    // A failed switch of the audio mode stops only the file recorder; streaming is tried above in
    // spite of it.
    if (!mayRecord) throw new Error(`voice-audio-mode: ${report.noteText('mode') || 'failed'}`);
    return await startSyncFallback(await waitForRecorder(fallbackRecorder), language, takeId, options);
  } catch (error) {
    // Not awaited, so the caller gets the error at once.
    void leaveRecordingMode();
    throw error;
  }
}
