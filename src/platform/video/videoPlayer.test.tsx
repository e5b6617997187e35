import { render, renderHook } from '@testing-library/react-native';
import { setVoiceCallInProgress } from '../sound/callInProgress';
import { beginSound } from '../sound/oneSound';
import { VideoPlayerView } from './VideoPlayerView';
import { useVideoPlayer } from './videoPlayer';

const mockDevice = {
  muted: false,
  playing: false,
  status: 'readyToPlay',
  duration: 12,
  listeners: new Map<string, (event: object) => void>(),
  addListener(event: string, listener: (event: object) => void) {
    mockDevice.listeners.set(event, listener);
    return { remove() {} };
  },
  play() {
    mockDevice.playing = true;
    mockDevice.listeners.get('playingChange')?.({ isPlaying: true });
  },
  pause() {
    mockDevice.playing = false;
  },
};
jest.mock('expo-video', () => ({
  VideoView: () => null,
  useVideoPlayer(_: unknown, setUp: (device: object) => void) {
    const { useState } = jest.requireActual('react');
    useState(() => setUp(mockDevice));
    return mockDevice;
  },
}));

test('a video is muted during a call', () => {
  setVoiceCallInProgress(true);
  const shown = renderHook(() => useVideoPlayer({ uri: 'file:///a.mp4' }, true));
  expect(mockDevice).toMatchObject({ muted: true, playing: true });
  setVoiceCallInProgress(false);
  expect(mockDevice).toMatchObject({ muted: false, playing: true });
  setVoiceCallInProgress(true);
  expect(mockDevice).toMatchObject({ muted: true, playing: false });

  shown.unmount();
  setVoiceCallInProgress(false);
  expect(mockDevice.muted).toBe(true);
});

test('a video pauses while another page is in front', () => {
  const page = render(<VideoPlayerView uri="file:///a.mp4" autoPlay />);
  expect(mockDevice.playing).toBe(true);
  page.rerender(<VideoPlayerView uri="file:///a.mp4" autoPlay active={false} />);
  expect(mockDevice.playing).toBe(false);
});

test('a video that has played to its end is ready to be played again', () => {
  const reported = jest.fn();
  render(<VideoPlayerView uri="file:///a.mp4" onStatus={reported} />);
  // Android's word for the end.
  mockDevice.listeners.get('statusChange')?.({ status: 'idle' });
  expect(reported).toHaveBeenLastCalledWith('ready');
  mockDevice.duration = 0;
  mockDevice.listeners.get('statusChange')?.({ status: 'idle' });
  expect(reported).toHaveBeenLastCalledWith('loading');
});

test('a video that begins pauses what played before, and pauses when something else begins', () => {
  const other = { pause: jest.fn() };
  render(<VideoPlayerView uri="file:///a.mp4" />);
  beginSound(other);
  mockDevice.play();
  expect(other.pause).toHaveBeenCalledTimes(1);
  beginSound(other);
  expect(mockDevice.playing).toBe(false);
});
