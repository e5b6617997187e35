import { agreesToAiData } from '@/api/request/gates/aiDataGate';
import { fileInfo, writeText } from '@/platform/files/fileSystem';
import { startVoiceCapture, type VoiceCaptureOptions } from '@/voice/capture/startVoiceCapture';
import { noAudio } from '@/voice/capture/voiceCapture';
import { createComposerTake } from './composerTake';

jest.mock('@/api/request/gates/aiDataGate', () => ({ agreesToAiData: jest.fn(async () => true) }));
jest.mock('@/voice/capture/startVoiceCapture', () => ({ startVoiceCapture: jest.fn() }));
jest.mock('@/voice/microphonePermission', () => ({
  micPermissionHandled: (error: Error) => error.message.startsWith('mic-'),
}));

const RECORDING = 'file:///data/app/cache/take.wav';
const settle = () => new Promise(setImmediate);

/** A microphone whose every step the test decides, and what the composer heard of it. */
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
  const take = createComposerTake(() => ({
    recorder: null,
    sendsAudio,
    onWords: (words, release) => told.push(`${release}: ${words}`),
    onAudio: ({ uri }) => told.push(`audio ${uri}`),
    onProblem: (problem) => told.push(problem),
    onKept: ({ uri, isRefused }) => told.push(`recording ${uri}${isRefused ? ' refused' : ''}`),
    noteRecording: () => () => {},
  }));
  return {
    take,
    told,
    capture,
    heard: () => options,
    open: async () => {
      open();
      await settle();
    },
    async speak() {
      void take.start();
      await settle();
      await this.open();
    },
    answer: async (text: string) => {
      answer(text);
      await settle();
    },
  };
}

test('a finger that is lifted before the microphone is open leaves nothing running', async () => {
  const { take, told, open } = speaker();
  void take.start();
  void take.start();
  await settle();
  void take.finish('send');
  expect(take.phase.get()).toBe('idle');
  await open();
  expect(told).toEqual(['microphone on', 'microphone off']);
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
  await spoken.take.start();
  jest.mocked(startVoiceCapture).mockRejectedValueOnce(new Error('mic-permission-denied'));
  await spoken.take.start();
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
