import { render, renderHook } from '@testing-library/react-native';
import { setVoiceCallInProgress } from '../sound/callInProgress';
import { VideoPlayerView } from './VideoPlayerView';
import { useVideoPlayer } from './videoPlayer';

const mockDevice = {
  muted: false,
  playing: false,
  status: 'readyToPlay',
  duration: 12,
  report: (_: { status: string }) => {},
  addListener(event: string, listener: (_: { status: string }) => void) {
    if (event === 'statusChange') mockDevice.report = listener;
    return { remove() {} };
  },
  play() {
    mockDevice.playing = true;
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
  mockDevice.report({ status: 'idle' });
  expect(reported).toHaveBeenLastCalledWith('ready');
  mockDevice.duration = 0;
  mockDevice.report({ status: 'idle' });
  expect(reported).toHaveBeenLastCalledWith('loading');
});
