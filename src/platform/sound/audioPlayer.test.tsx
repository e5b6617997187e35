import { createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import { switchRecording } from './audioMode';
import { ManagedAudioPlayer, preparePlayback } from './audioPlayer';
import { setVoiceCallInProgress } from './callInProgress';

const mockPulls = new Set<() => void>();
jest.mock('./headphones', () => ({
  onHeadphonesGone(listener: () => void) {
    mockPulls.add(listener);
    return () => mockPulls.delete(listener);
  },
}));

test('a sound that was heard in headphones ends with them, and needs no more of them once it is let go', () => {
  const device = { sounds: false };
  const player = {
    play: () => (device.sounds = true),
    pause: () => (device.sounds = false),
    remove() {},
    release() {},
  };
  jest.mocked(createAudioPlayer, { shallow: true }).mockReturnValue(player as never);
  const sound = new ManagedAudioPlayer({ uri: 'file:///a.mp3' });
  sound.play();
  for (const pull of mockPulls) pull();
  expect(device.sounds).toBe(false);
  sound.release();
  expect(mockPulls.size).toBe(0);
});

test('a sound that is let go falls silent, and gives back what it held', () => {
  const device = { sounds: false, isHeld: true };
  const player = {
    play: () => (device.sounds = true),
    pause: () => (device.sounds = false),
    // On Android, `remove` doesn't stop the sound.
    remove() {},
    release: () => (device.isHeld = false),
  };
  jest.mocked(createAudioPlayer, { shallow: true }).mockReturnValue(player as never);
  const sound = new ManagedAudioPlayer({ uri: 'file:///a.mp3' });
  sound.play();
  sound.release();
  expect(device).toEqual({ sounds: false, isHeld: false });
});

test('a sound that broke stays broken until it is there again', () => {
  let tell = (_: object) => {};
  const addListener = (_: string, listener: typeof tell) => {
    tell = listener;
    return { remove() {} };
  };
  const player = { addListener, pause() {} };
  jest.mocked(createAudioPlayer, { shallow: true }).mockReturnValue(player as never);
  const failures: boolean[] = [];
  new ManagedAudioPlayer({ uri: 'file:///a.mp3' }).onStatusUpdate(({ failed }) => failures.push(failed));
  tell({ isLoaded: false, error: 'Source error' });
  tell({ isLoaded: false, error: null });
  tell({ isLoaded: true, error: null });
  expect(failures).toEqual([true, true, false]);
});

test('a sound that has ended stays silent when it is taken back to its start', async () => {
  let tell = (_: object) => {};
  /** Like Android's player: after `play`, it continues whenever there is something left to play. */
  const device = { isAskedToPlay: false, left: 1 };
  const player = {
    play: () => (device.isAskedToPlay = true),
    pause: () => (device.isAskedToPlay = false),
    seekTo: async () => (device.left = 1),
    addListener: (_: string, listener: typeof tell) => {
      tell = listener;
      return { remove() {} };
    },
  };
  jest.mocked(createAudioPlayer, { shallow: true }).mockReturnValue(player as never);
  const sound = new ManagedAudioPlayer({ uri: 'file:///a.mp3' });
  sound.onStatusUpdate(({ didJustFinish }) => didJustFinish && sound.seekToMillis(0));
  sound.play();
  device.left = 0;
  tell({ isLoaded: true, didJustFinish: true });
  expect(device).toEqual({ isAskedToPlay: false, left: 1 });
});

test('what would play or record beside a call leaves the sound of the phone alone', async () => {
  setVoiceCallInProgress(true);
  await Promise.all([preparePlayback(), switchRecording(false)]);
  expect(setAudioModeAsync).not.toHaveBeenCalled();
  setVoiceCallInProgress(false);
  await Promise.all([preparePlayback(), switchRecording(false)]);
  expect(setAudioModeAsync).toHaveBeenCalledTimes(2);
});

test('a sound is not heard in the recording that begins', () => {
  const player = { play() {}, pause: jest.fn() };
  jest.mocked(createAudioPlayer, { shallow: true }).mockReturnValue(player as never);
  new ManagedAudioPlayer({ uri: 'file:///a.mp3' }).play();
  void switchRecording(true);
  expect(player.pause).toHaveBeenCalled();
});
