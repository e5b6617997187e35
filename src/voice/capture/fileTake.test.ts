/*
 * Runs file recordings against a fake recorder and looks at what is left behind. The first test
 * writes a real file on `stop`, ends the take in one of three ways and expects the file to be
 * gone. The second lets `prepare` fail and follows the audio mode.
 */
import { fileInfo, writeText } from '@/platform/files/fileSystem';
import * as audioMode from '@/platform/sound/audioMode';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { startSyncFallback } from './fileTake';
import { startVoiceCapture } from './startVoiceCapture';
import type { VoiceCapture } from './voiceCapture';

const FILE = 'file:///data/app/cache/take.m4a';

test.each<[string, number, (take: VoiceCapture) => Promise<unknown>]>([
  ['is cancelled', 5000, (take) => take.cancel()],
  ['is too short for a word', 100, (take) => take.stop()],
  ['is too short for a message', 100, (take) => take.finishAudio()],
])('nothing stays of a recording that %s', async (_, durationMs, end) => {
  const recorder: FileRecorder = {
    prepare: async () => {},
    record() {},
    status: () => ({ level: undefined, durationMs }),
    // The file appears only here, so its absence later proves that it was deleted.
    stop: () => writeText(FILE, 'What was said'),
    uri: () => FILE,
  };
  await end(await startSyncFallback(recorder, 'en', 'take', {}));
  expect((await fileInfo(FILE)).exists).toBe(false);
});

test('a recording that can’t start leaves the recording mode', async () => {
  const refuse = async () => {
    throw new Error('The microphone is taken');
  };
  const recorder: FileRecorder = {
    prepare: refuse,
    record() {},
    status: () => ({ level: undefined, durationMs: 0 }),
    stop: refuse,
    uri: () => null,
  };
  const records = jest.spyOn(audioMode, 'switchRecording');
  await expect(startVoiceCapture({ preferFileCapture: true }, () => recorder)).rejects.toThrow('taken');
  // The order matters: recording mode goes on once, then off after the failure.
  expect(records.mock.calls).toEqual([[true], [false]]);
});
