/*
 * Drives a spoken take from `start` to its result, with consent, microphone and permission
 * handling mocked. `createTestTake` holds back two promises: `open` lets the microphone start, and
 * `answer` delivers the text of `stop`. This lets a test discard or finish the take at any step
 * between. The `told` list records the order of microphone and composer events, and `phase` shows
 * whether the take has ended.
 */
import { agreesToAiData } from '@/api/request/gates/aiDataGate';
import { fileInfo, writeText } from '@/platform/files/fileSystem';
import { createSpokenTake, type TakeHost } from './spokenTake';
import { startVoiceCapture, type VoiceCaptureOptions } from './startVoiceCapture';
import { noAudio } from './voiceCapture';

jest.mock('@/api/request/gates/aiDataGate', () => ({ agreesToAiData: jest.fn(async () => true) }));
jest.mock('./startVoiceCapture', () => ({ startVoiceCapture: jest.fn() }));
jest.mock('../microphonePermission', () => ({
  micPermissionHandled: (error: Error) => error.message.startsWith('mic-'),
}));

const RECORDING = 'file:///data/app/cache/take.wav';
/**
 * `setImmediate` runs after the pending promise callbacks, so the take has gone as far as it can.
 */
const flushPromises = () => new Promise(setImmediate);

/** A take whose microphone the test controls. `calls` lists what happened to the microphone and the composer. */
function createTestTake({ sendsAudio = false } = {}) {
  const calls: string[] = [];
  let options: VoiceCaptureOptions = {};
  let open = () => {};
  let resolveStop = (_: string) => {};
  const capture = {
    isStreaming: true,
    stop: () => new Promise<string>((resolve) => (resolveStop = resolve)),
    cancel: async () => void calls.push('microphone off'),
    finishAudio: async () => noAudio(),
  };
  jest.mocked(startVoiceCapture).mockImplementation((given) => {
    // Keeps the callbacks of the latest attempt, so that a test can report words or an
    // untranscribed file through `listener`.
    options = given;
    calls.push('microphone on');
    return new Promise((resolve) => (open = () => resolve(capture)));
  });
  const take = createSpokenTake();
  const host: TakeHost = {
    recorder: () => null,
    onWords: (words, release) => calls.push(`${release}: ${words}`),
    onAudio: sendsAudio ? ({ uri }) => calls.push(`audio ${uri}`) : undefined,
    onProblem: (problem) => calls.push(problem),
    onUntranscribed: ({ uri, isRefused }) => calls.push(`recording ${uri}${isRefused ? ' refused' : ''}`),
  };
  return {
    take,
    start: () => take.start(() => host),
    told: calls,
    capture,
    listener: () => options,
    open: async () => {
      open();
      await flushPromises();
    },
    async speak() {
      this.start();
      await flushPromises();
      await this.open();
    },
    answer: async (text: string) => {
      resolveStop(text);
      await flushPromises();
    },
  };
}

test('a take discarded before the microphone is open ends, and the next one starts after it', async () => {
  const { take, told, start, open } = createTestTake();
  start();
  // Ignored, because a take is already current.
  start();
  await flushPromises();
  take.discard();
  expect(take.phase.get()).toBe('idle');
  start();
  await flushPromises();
  // The new take waits: the first microphone is still opening and has to be closed before another
  // may open.
  expect(told).toEqual(['microphone on']);
  await open();
  expect(told).toEqual(['microphone on', 'microphone off', 'microphone on']);
  await open();
  expect(take.phase.get()).toBe('recording');
});

test('a take finished before the microphone is open ends once it is, and can still be sent', async () => {
  const spoken = createTestTake();
  spoken.start();
  await flushPromises();
  // Not awaited, since there is no capture to stop yet. The release is only noted, and
  // `runTakeStart` ends the take once the microphone opens.
  void spoken.take.finish('text');
  await spoken.open();
  // The release is read after `stop` resolves, so this second call still turns `text` into `send`.
  void spoken.take.finish('send');
  await spoken.answer('Hi');
  expect(spoken.told).toEqual(['microphone on', 'send: Hi']);
});

test('opening the microphone is tried twice', async () => {
  // `flushPromises` needs the real `setImmediate`; the pause before the second attempt uses fake
  // time.
  jest.useFakeTimers({ doNotFake: ['setImmediate'] });
  const spoken = createTestTake();
  // Replaces one call only. The second attempt gets the normal mock and carries the first error as
  // `retryOf`.
  jest.mocked(startVoiceCapture).mockRejectedValueOnce(new Error('busy'));
  spoken.start();
  await flushPromises();
  await jest.runAllTimersAsync();
  await spoken.open();
  jest.useRealTimers();
  expect(spoken.take.phase.get()).toBe('recording');
  expect(spoken.listener().retryOf).toBe('busy');
});

test.each([
  ['words', ' Hello ', 'ok', 'text: Hello'],
  ['no last word: what was heard on the way counts', '', 'ok', 'text: On the way'],
] as const)('a take that ends with %s', async (_, text, outcome, expected) => {
  const spoken = createTestTake();
  await spoken.speak();
  spoken.listener().onPartial?.('On the way');
  // Awaiting this would block the test, because `stop` resolves only in `answer`.
  void spoken.take.finish('text');
  spoken.listener().onFinal?.(text, null, outcome);
  await spoken.answer(text);
  expect(spoken.told.at(-1)).toBe(expected);
  expect(spoken.take.phase.get()).toBe('idle');
});

test('a take without words says so', async () => {
  const spoken = createTestTake();
  await spoken.speak();
  void spoken.take.finish('send');
  // Without a URI there is nothing to keep. No words and no partial text then lead to
  // `voiceNoSpeech`.
  spoken.listener().onFinal?.('', null, 'silent');
  await spoken.answer('');
  expect(spoken.told.at(-1)).toBe('voiceNoSpeech');
});

test.each([
  ['its whole recording, and not half a sentence', false, `recording ${RECORDING}`],
  ['nothing, when it was cancelled meanwhile', true, 'microphone off'],
])('a take whose transcription failed leaves %s', async (_, isCancelled, expected) => {
  const spoken = createTestTake();
  await spoken.speak();
  spoken.listener().onPartial?.('How many bo');
  void spoken.take.finish('text');
  // Must come before `onFinal`: the take is then no longer current, so the file is deleted instead
  // of being passed on.
  if (isCancelled) spoken.take.discard();
  await writeText(RECORDING, 'What was said');
  // The words heard so far, 'How many bo', are dropped in favour of the recording. The host has no
  // `noteRecording`, so the URI arrives unchanged.
  spoken.listener().onFinal?.('', RECORDING, 'failed');
  await spoken.answer('');
  expect(spoken.told.at(-1)).toBe(expected);
  expect((await fileInfo(RECORDING)).exists).toBe(!isCancelled);
});

test('a take discarded during the transcription inserts nothing, and the next one can start', async () => {
  const spoken = createTestTake();
  await spoken.speak();
  void spoken.take.finish('send');
  spoken.take.discard();
  // The late text finds that its take is no longer current and is dropped.
  await spoken.answer('Too late');
  expect(spoken.told).toEqual(['microphone on', 'microphone off']);
  await spoken.speak();
  expect(spoken.take.phase.get()).toBe('recording');
});

test('a very short voice message is refused', async () => {
  const spoken = createTestTake({ sendsAudio: true });
  await spoken.speak();
  // Finished right after it started, with no sound file. The short time is what makes this
  // `voiceTooShort` and not `voiceFailed`.
  await spoken.take.finish('send');
  expect(spoken.told.at(-1)).toBe('voiceTooShort');
});

test('shows no error if the user refuses consent or the microphone', async () => {
  const spoken = createTestTake();
  jest.mocked(agreesToAiData).mockResolvedValueOnce(false);
  spoken.start();
  await flushPromises();
  // Errors starting with `mic-permission-` aren't retried, so one rejection is enough. Neither
  // start reaches the mock that notes 'microphone on', which is why the list stays empty.
  jest.mocked(startVoiceCapture).mockRejectedValueOnce(new Error('mic-permission-denied'));
  spoken.start();
  await flushPromises();
  expect(spoken.told).toEqual([]);
  expect(spoken.take.phase.get()).toBe('idle');
});

test.each(['leaveApp', 'leave'] as const)('what was said before stays as text: %s', async (leave) => {
  const spoken = createTestTake();
  await spoken.speak();
  // Both ways finish with `text`, since no permission question is open. Leaving therefore doesn't
  // send anything.
  spoken.take[leave]();
  await spoken.answer('Half a sentence');
  expect(spoken.told.at(-1)).toBe('text: Half a sentence');
});
