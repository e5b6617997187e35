/*
 * Tests voice messages from the press on the screen down to the calls that reach the audio player.
 * A fake player records its calls in mockSounds, one entry for each player created, and makes no
 * sound. Its status reaches the component only when a test sends it with tell. The component and
 * its playback hook are real, and share one current message between all instances.
 */
import { InApp } from '@test/InApp';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import type { ManagedPlayerStatus } from '@/platform/sound/audioPlayer';
import { setVoiceCallInProgress } from '@/platform/sound/callInProgress';
import { silenceVoiceMessage } from './useVoicePlayback';
import { VoiceMessage } from './VoiceMessage';

type Sound = { uri: string; calls: string[]; tell: (status: Partial<ManagedPlayerStatus>) => void };
/**
 * The name has to start with "mock": jest lifts jest.mock above the declarations and rejects outer
 * variables without that prefix in its factories.
 */
const mockSounds: Sound[] = [];

jest.mock('@/platform/screen/keepAwake', () => ({ useKeepAwakeWhile: jest.fn() }));
jest.mock('@/platform/sound/audioPlayer', () => ({
  preparePlayback: async () => {},
  ManagedAudioPlayer: class {
    calls: string[] = [];
    /**
     * Loaded, 3 seconds long and at the start, so playing needs no seek first.
     */
    now = { isLoaded: true, durationMillis: 3000, positionMillis: 0, playing: false };
    constructor({ uri }: { uri: string }) {
      mockSounds.push({
        uri,
        calls: this.calls,
        // Sends the fake's status with the given fields changed, for this one call; now itself
        // stays as it is.
        tell: (status) => this.listener({ ...this.now, ...status }),
      });
    }
    listener: (status: object) => void = () => {};
    onStatusUpdate = (listener: (status: object) => void) => {
      this.listener = listener;
    };
    status = () => this.now;
    play = () => this.calls.push('play');
    pause = () => this.calls.push('pause');
    seekToMillis = async (at: number) => this.calls.push(`seek ${at}`);
    release = () => this.calls.push('release');
  },
}));

/** The labels also contain the length of the message. */
const PART = { exact: false };
/**
 * Lets the promises that a press starts finish, since playing begins after an await. If fewer
 * labels match than the index asks for, getByLabelText takes the only match or fails.
 */
const press = (label: string, index = 0) =>
  act(
    async () =>
      void fireEvent.press(
        screen.getAllByLabelText(label, PART)[index] ?? screen.getByLabelText(label, PART),
      ),
  );

beforeEach(() => {
  mockSounds.length = 0;
});

test('one voice note plays at a time, and its player goes at the end', async () => {
  render(
    <>
      <VoiceMessage url="a" dur={2} />
      <VoiceMessage url="b" dur={2} />
    </>,
    { wrapper: InApp },
  );
  await press('Play voice message');
  // The first message now has the label for pausing, so the only one left to play is b.
  await press('Play voice message');
  expect(mockSounds.map(({ uri, calls }) => [uri, calls])).toEqual([
    ['a', ['play', 'pause']],
    ['b', ['play']],
  ]);
  act(() => mockSounds[1]?.tell({ didJustFinish: true }));
  expect(screen.getAllByLabelText('Play voice message', PART)).toHaveLength(2);
  // Headphones and cars could start a player that is still there.
  expect(mockSounds[1]?.calls).toEqual(['play', 'release']);
  // The finished player was released, so this press has to make a third one.
  await press('Play voice message', 1);
  expect(mockSounds[2]).toMatchObject({ uri: 'b', calls: ['play'] });
});

test('the same voice note at two places plays at one of them', async () => {
  render(
    <>
      <VoiceMessage url="a" dur={2} />
      <VoiceMessage url="a" dur={2} />
    </>,
    { wrapper: InApp },
  );
  await press('Play voice message');
  await press('Play voice message');
  expect(mockSounds.map(({ calls }) => calls)).toEqual([['play', 'pause'], ['play']]);
});

test('the length is read from the recording, and a failed one can be played again', async () => {
  render(<VoiceMessage url="a" />, { wrapper: InApp });
  // Without dur the length is unknown until a player has loaded, so no seconds are shown yet.
  expect(screen.queryByText(/"/)).toBeNull();
  act(() => mockSounds[0]?.tell({}));
  expect(screen.getByText('3"')).toBeTruthy();

  await press('Play voice message');
  act(() => mockSounds[0]?.tell({ failed: true }));
  await press('Voice message failed to load — tap to retry');
  expect(mockSounds[1]?.calls).toEqual(['play']);
  screen.unmount();
  expect(mockSounds[1]?.calls).toEqual(['play', 'release']);
});

test('a voice note that something else silences can be played again', async () => {
  render(<VoiceMessage url="a" dur={2} />, { wrapper: InApp });
  await press('Play voice message');
  // The player reports a pause before it starts.
  act(() => mockSounds[0]?.tell({ playing: false }));
  act(() => mockSounds[0]?.tell({ playing: true }));
  expect(screen.getByLabelText('Pause voice message', PART)).toBeTruthy();
  // Android stops the sound when the screen turns off.
  expect(useKeepAwakeWhile).toHaveBeenLastCalledWith(true);
  act(() => mockSounds[0]?.tell({ playing: false }));
  expect(useKeepAwakeWhile).toHaveBeenLastCalledWith(false);
  await press('Play voice message');
  // The same player goes on, because a pause from outside doesn't release it.
  expect(mockSounds[0]?.calls).toEqual(['play', 'play']);
});

test("a new access token doesn't restart a voice message", async () => {
  const address = (token: string) => `/api/sandbox/c/files/download?path=a.m4a&token=${token}`;
  render(<VoiceMessage url={address('1')} dur={2} />, { wrapper: InApp });
  await press('Play voice message');
  // Only the token differs, so the address without it is unchanged and the player stays.
  screen.rerender(<VoiceMessage url={address('2')} dur={2} />);
  expect(mockSounds.map(({ calls }) => calls)).toEqual([['play']]);
});

test('a voice note that goes from the screen before it plays stays silent', async () => {
  const { unmount } = render(<VoiceMessage url="c" dur={2} />, { wrapper: InApp });
  // Pressed without waiting, so that the unmount comes while playback is still being prepared.
  fireEvent.press(screen.getByLabelText('Play voice message', PART));
  unmount();
  await act(async () => {});
  expect(mockSounds.flatMap(({ calls }) => calls)).not.toContain('play');
});

test('a voice note whose page is left is silent, also when it was about to play', async () => {
  render(<VoiceMessage url="a" dur={2} />, { wrapper: InApp });
  fireEvent.press(screen.getByLabelText('Play voice message', PART));
  // No player exists yet. After its await, play finds that it is no longer the current message and
  // gives up.
  act(silenceVoiceMessage);
  await act(async () => {});
  expect(mockSounds.flatMap(({ calls }) => calls)).not.toContain('play');

  await press('Play voice message');
  act(silenceVoiceMessage);
  expect(mockSounds[0]?.calls).toEqual(['play', 'pause']);
  screen.getByLabelText('Play voice message', PART);
});

test('nothing plays during a call', async () => {
  setVoiceCallInProgress(true);
  render(<VoiceMessage url="a" dur={2} />, { wrapper: InApp });
  await press('Play voice message');
  // Reset before the checks, so that a failing one can't leave the call on for later tests.
  setVoiceCallInProgress(false);
  expect(mockSounds).toEqual([]);
  screen.getByText("This can't be played during a call");
});
