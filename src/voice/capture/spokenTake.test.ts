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
const settle = () => new Promise(setImmediate);

/** A microphone controlled by the test. `told` lists the calls that the composer received. */
function speaker({ sendsAudio = false } = {}) {
  const told: string[] = [];
  let options: VoiceCaptureOptions = {};
  let open = () => {};
  let answer = (_: string) => {};
  const capture = {
    isStreaming: true,
    stop: () => new Promise<string>((resolve) => (answer = resolve)),
    cancel: async () => void told.push('microphone off'),
    finishAudio: async () => noAudio(),
  };
  jest.mocked(startVoiceCapture).mockImplementation((given) => {
    options = given;
    told.push('microphone on');
    return new Promise((resolve) => (open = () => resolve(capture)));
  });
  const take = createSpokenTake();
  const host: TakeHost = {
    recorder: () => null,
    onWords: (words, release) => told.push(`${release}: ${words}`),
    onAudio: sendsAudio ? ({ uri }) => told.push(`audio ${uri}`) : undefined,
    onProblem: (problem) => told.push(problem),
    onUntranscribed: ({ uri, isRefused }) => told.push(`recording ${uri}${isRefused ? ' refused' : ''}`),
  };
  return {
    take,
    start: () => take.start(() => host),
    told,
    capture,
    heard: () => options,
    open: async () => {
      open();
      await settle();
    },
    async speak() {
      this.start();
      await settle();
      await this.open();
    },
    answer: async (text: string) => {
      answer(text);
      await settle();
    },
  };
}

test('a take that is dropped before the microphone is open leaves nothing running, and the next one waits for its end', async () => {
  const { take, told, start, open } = speaker();
  start();
  start();
  await settle();
  take.drop();
  expect(take.phase.get()).toBe('idle');
  start();
  await settle();
  expect(told).toEqual(['microphone on']);
  await open();
  expect(told).toEqual(['microphone on', 'microphone off', 'microphone on']);
  await open();
  expect(take.phase.get()).toBe('recording');
});

test('a take that is ended before the microphone is open ends with it, and goes out if somebody asks for that, too', async () => {
  const spoken = speaker();
  spoken.start();
  await settle();
  void spoken.take.finish('text');
  await spoken.open();
  void spoken.take.finish('send');
  await spoken.answer('Hi');
  expect(spoken.told).toEqual(['microphone on', 'send: Hi']);
});

test('a microphone that can’t be opened is tried once more', async () => {
  jest.useFakeTimers({ doNotFake: ['setImmediate'] });
  const spoken = speaker();
  jest.mocked(startVoiceCapture).mockRejectedValueOnce(new Error('busy'));
  spoken.start();
  await settle();
  await jest.runAllTimersAsync();
  await spoken.open();
  jest.useRealTimers();
  expect(spoken.take.phase.get()).toBe('recording');
  expect(spoken.heard().retryOf).toBe('busy');
});

test.each([
  ['words', ' Hello ', 'ok', 'text: Hello'],
  ['no last word: what was heard on the way counts', '', 'ok', 'text: On the way'],
] as const)('a take that ends with %s', async (_, text, outcome, expected) => {
  const spoken = speaker();
  await spoken.speak();
  spoken.heard().onPartial?.('On the way');
  void spoken.take.finish('text');
  spoken.heard().onFinal?.(text, null, outcome);
  await spoken.answer(text);
  expect(spoken.told.at(-1)).toBe(expected);
  expect(spoken.take.phase.get()).toBe('idle');
});

test('a take without words says so', async () => {
  const spoken = speaker();
  await spoken.speak();
  void spoken.take.finish('send');
  spoken.heard().onFinal?.('', null, 'silent');
  await spoken.answer('');
  expect(spoken.told.at(-1)).toBe('voiceNoSpeech');
});

test.each([
  ['its whole recording, and not half a sentence', false, `recording ${RECORDING}`],
  ['nothing, when it was cancelled meanwhile', true, 'microphone off'],
])('a take that nobody could understand leaves %s', async (_, isCancelled, expected) => {
  const spoken = speaker();
  await spoken.speak();
  spoken.heard().onPartial?.('How many bo');
  void spoken.take.finish('text');
  if (isCancelled) spoken.take.drop();
  await writeText(RECORDING, 'What was said');
  spoken.heard().onFinal?.('', RECORDING, 'failed');
  await spoken.answer('');
  expect(spoken.told.at(-1)).toBe(expected);
  expect((await fileInfo(RECORDING)).exists).toBe(!isCancelled);
});

test('nothing comes of a take that is cancelled while its words are looked for, and the next one can begin', async () => {
  const spoken = speaker();
  await spoken.speak();
  void spoken.take.finish('send');
  spoken.take.drop();
  await spoken.answer('Too late');
  expect(spoken.told).toEqual(['microphone on', 'microphone off']);
  await spoken.speak();
  expect(spoken.take.phase.get()).toBe('recording');
});

test('a voice message of a moment is too short, whoever says so', async () => {
  const spoken = speaker({ sendsAudio: true });
  await spoken.speak();
  await spoken.take.finish('send');
  expect(spoken.told.at(-1)).toBe('voiceTooShort');
});

test('who refuses consent or the microphone hears nothing more of it', async () => {
  const spoken = speaker();
  jest.mocked(agreesToAiData).mockResolvedValueOnce(false);
  spoken.start();
  await settle();
  jest.mocked(startVoiceCapture).mockRejectedValueOnce(new Error('mic-permission-denied'));
  spoken.start();
  await settle();
  expect(spoken.told).toEqual([]);
  expect(spoken.take.phase.get()).toBe('idle');
});

test.each(['leaveApp', 'leave'] as const)('what was said before stays as text: %s', async (leave) => {
  const spoken = speaker();
  await spoken.speak();
  spoken.take[leave]();
  await spoken.answer('Half a sentence');
  expect(spoken.told.at(-1)).toBe('text: Half a sentence');
});
