import { InApp } from '@test/InApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { type ManagedPlayerStatus, preparePlayback } from '@/platform/sound/audioPlayer';
import { AttachmentAudio } from './AttachmentAudio';

const mockDone: string[] = [];
let mockTell: (status: Partial<ManagedPlayerStatus>) => void = () => {};

jest.mock('@/platform/sound/audioPlayer', () => ({
  preparePlayback: jest.fn(async () => {}),
  ManagedAudioPlayer: class {
    now = { isLoaded: true, durationMillis: 12_000, positionMillis: 0, playing: false, failed: false };
    status = () => ({ ...this.now });
    onStatusUpdate(listener: (status: object) => void) {
      mockTell = (status) => listener(Object.assign(this.now, status));
    }
    play = () => mockDone.push('play');
    pause = () => mockDone.push('pause');
    seekToMillis = async (at: number) => {
      this.now.positionMillis = at;
      mockDone.push(`to ${at / 1000}`);
    };
    setActiveForLockScreen = () => {};
    release = () => mockDone.push('release');
  },
}));

const show = (status: Partial<ManagedPlayerStatus>) => {
  mockDone.length = 0;
  render(<AttachmentAudio uri="file:///a.mp3" name="a.mp3" />, { wrapper: InApp });
  act(() => mockTell(status));
};
const press = (label: string) => act(async () => void fireEvent.press(screen.getByLabelText(label)));

test('a sound starts over after its end, and stays silent when its page is left before', async () => {
  show({ positionMillis: 12_000 });
  await press('Play');
  expect(mockDone).toEqual(['to 0', 'play']);

  let begin = () => {};
  jest.mocked(preparePlayback).mockReturnValueOnce(
    new Promise((resolve) => {
      begin = resolve;
    }),
  );
  await press('Play');
  screen.unmount();
  await act(async () => begin());
  expect(mockDone).toEqual(['to 0', 'play', 'release']);
});

test('steps end at the ends of the sound, and a sound that breaks says so', async () => {
  show({ positionMillis: 5000 });
  const bar = () => screen.getByLabelText('Playback position');
  for (const actionName of ['increment', 'decrement', 'decrement']) {
    await act(async () => void fireEvent(bar(), 'accessibilityAction', { nativeEvent: { actionName } }));
  }
  expect(mockDone).toEqual(['to 12', 'to 2', 'to 0']);
  expect(screen.getByText('0:12')).toBeTruthy();
  act(() => mockTell({ failed: true }));
  expect(screen.queryByLabelText('Play')).toBeNull();
  expect(screen.getByRole('alert')).toBeTruthy();
});
