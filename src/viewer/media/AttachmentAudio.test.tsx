import { InApp } from '@test/InApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { type ManagedPlayerStatus, preparePlayback } from '@/platform/sound/audioPlayer';
import { AttachmentAudio } from './AttachmentAudio';

const mockCalls: string[] = [];
let mockSendStatus: (status: Partial<ManagedPlayerStatus>) => void = () => {};

jest.mock('@/platform/sound/audioPlayer', () => ({
  preparePlayback: jest.fn(async () => {}),
  ManagedAudioPlayer: class {
    now = { isLoaded: true, durationMillis: 12_000, positionMillis: 0, playing: false, failed: false };
    status = () => ({ ...this.now });
    onStatusUpdate(listener: (status: object) => void) {
      mockSendStatus = (status) => listener(Object.assign(this.now, status));
    }
    play = () => mockCalls.push('play');
    pause = () => mockCalls.push('pause');
    seekToMillis = async (at: number) => {
      this.now.positionMillis = at;
      mockCalls.push(`to ${at / 1000}`);
    };
    setActiveForLockScreen = () => {};
    release = () => mockCalls.push('release');
  },
}));

const show = (status: Partial<ManagedPlayerStatus>) => {
  mockCalls.length = 0;
  render(<AttachmentAudio uri="file:///a.mp3" name="a.mp3" />, { wrapper: InApp });
  act(() => mockSendStatus(status));
};
const press = (label: string) => act(async () => void fireEvent.press(screen.getByLabelText(label)));

test('plays again from the start after the end, and not at all if the page was closed before', async () => {
  show({ positionMillis: 12_000 });
  await press('Play');
  expect(mockCalls).toEqual(['to 0', 'play']);

  let finishPreparing = () => {};
  jest.mocked(preparePlayback).mockReturnValueOnce(
    new Promise((resolve) => {
      finishPreparing = resolve;
    }),
  );
  await press('Play');
  screen.unmount();
  await act(async () => finishPreparing());
  expect(mockCalls).toEqual(['to 0', 'play', 'release']);
});

test('steps stop at the start and end, and a broken file shows an error', async () => {
  show({ positionMillis: 5000 });
  const bar = () => screen.getByLabelText('Playback position');
  for (const actionName of ['increment', 'decrement', 'decrement']) {
    await act(async () => void fireEvent(bar(), 'accessibilityAction', { nativeEvent: { actionName } }));
  }
  expect(mockCalls).toEqual(['to 12', 'to 2', 'to 0']);
  expect(screen.getByText('0:12')).toBeTruthy();
  act(() => mockSendStatus({ failed: true }));
  expect(screen.queryByLabelText('Play')).toBeNull();
  expect(screen.getByRole('alert')).toBeTruthy();
});
