/*
 * Checks the sample player with a fake audio player, fake headphones and fake timers. The fake
 * player puts its sound into `mockSounds` when it is made, so a test can send the status updates
 * of a real player and see whether the sound was released. `mockSounds`, the call flag and the app
 * phase are shared by the tests, so they are put back around each one.
 */
import { setAppPhase } from '@test/platform/system/appState';
import type { ManagedPlayerStatus } from '@/platform/sound/audioPlayer';
import { announceRecording, setVoiceCallInProgress } from '@/platform/sound/callInProgress';
import { createVoiceSamples } from './voiceSamples';

type SendStatus = (status: Partial<ManagedPlayerStatus>) => void;
/**
 * Jest lifts `jest.mock` above the other code and lets its factory use outer variables only if
 * their names start with `mock`.
 */
const mockSounds: { uri: string; released: boolean; sendStatus: SendStatus }[] = [];

jest.mock('@/platform/sound/audioPlayer', () => ({
  preparePlayback: async () => {},
  ManagedAudioPlayer: class {
    sound: (typeof mockSounds)[number];
    constructor({ uri }: { uri: string }) {
      this.sound = { uri, released: false, sendStatus: () => {} };
      mockSounds.push(this.sound);
    }
    onStatusUpdate = (listener: SendStatus) => {
      this.sound.sendStatus = listener;
    };
    play = () => {};
    release = () => {
      this.sound.released = true;
    };
  },
}));

const mockHeadphones = { unplug: () => {} };
jest.mock('@/platform/sound/headphones', () => ({
  onHeadphonesGone(listener: () => void) {
    mockHeadphones.unplug = listener;
    return () => {};
  },
}));

beforeEach(() => {
  jest.useFakeTimers();
  mockSounds.length = 0;
});
afterEach(() => {
  jest.useRealTimers();
  setVoiceCallInProgress(false);
  setAppPhase('active');
});

// A row holds what happens after the sample is asked for and the status that must follow;
// `undefined` means that the state is null again. 15,000 ms without a status reaches the loading
// limit. Once it plays, 29,000 ms is still within the limit of 30,000 ms.
test.each<[string, (tell: SendStatus) => void, string | undefined]>([
  ['that never begins fails', () => jest.advanceTimersByTime(15_000), 'error'],
  ['that can’t be had fails', (tell) => tell({ failed: true }), 'error'],
  [
    'goes on while it plays',
    (tell) => [tell({ playing: true }), jest.advanceTimersByTime(29_000)],
    'playing',
  ],
  ['without an end is cut', (tell) => [tell({ playing: true }), jest.advanceTimersByTime(30_000)], undefined],
  ['ends when the app is left', (tell) => [tell({ playing: true }), setAppPhase('background')], undefined],
  ['ends when a recording begins', (tell) => [tell({ playing: true }), announceRecording()], undefined],
  [
    'ends when headphones are unplugged',
    (tell) => [tell({ playing: true }), mockHeadphones.unplug()],
    undefined,
  ],
  ['ends by itself', (tell) => [tell({ playing: true }), tell({ didJustFinish: true })], undefined],
])('a sample %s', async (_, happens, status) => {
  const samples = createVoiceSamples();
  await samples.playSample('mira');
  const [sound] = mockSounds;
  happens((news) => sound?.sendStatus(news));
  expect(samples.state.get()?.status).toBe(status);
  // A sample that failed must let go of its sound too, not only one that ended.
  expect(sound?.released).toBe(status !== 'playing');
});

test('only the last sample plays, and none during a call', async () => {
  const samples = createVoiceSamples();
  await Promise.all([samples.playSample('mira'), samples.playSample('kit')]);
  // Both calls run up to their first wait before either goes on. By then 'kit' has replaced
  // 'mira', so 'mira' returns without making a player.
  expect(mockSounds.map(({ uri }) => new URL(uri).searchParams.get('voice'))).toEqual(['kit']);
  await samples.playSample('rosa');
  // This late failure belongs to 'kit', which 'rosa' has replaced, so it must not turn the state
  // of 'rosa' into an error.
  mockSounds[0]?.sendStatus({ failed: true });
  expect(samples.state.get()).toEqual({ key: 'rosa', status: 'loading' });

  setVoiceCallInProgress(true);
  await samples.playSample('mira');
  expect(samples.state.get()).toBeNull();
  expect(mockSounds.every(({ released }) => released)).toBe(true);
});
