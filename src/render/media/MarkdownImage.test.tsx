/*
 * Tests how a markdown picture loads, fails, retries and opens. The picture itself is a plain
 * view, so each test plays the image loader by calling its `onLoad`, `onError` or `onProgress`,
 * and fake timers stand in for the waiting times.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { AttachmentViewerContext } from '@/files/useAttachmentViewer';
import { signalImageRetry } from '@/ui/images/pictureAccess';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { MarkdownImage } from './MarkdownImage';

// The factory is hoisted above the imports, so it has to fetch `View` itself.
jest.mock('./CachedChatImage', () => {
  const { View } = jest.requireActual('react-native');
  return { CachedChatImage: (props: object) => <View testID="picture" {...props} /> };
});

const OWN = '/api/sandbox/c/files/download?path=a.png';
/**
 * No chat gallery is provided here, so a tap falls back to the viewer's `open`.
 */
const open = jest.fn();
const show = (src: string) =>
  render(
    <ThemeProvider>
      <AttachmentViewerContext value={{ open, openGallery: jest.fn(), preload: jest.fn(), close: jest.fn() }}>
        <MarkdownImage src={src} alt="Chart" />
      </AttachmentViewerContext>
    </ThemeProvider>,
  );

const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const fail = () => act(() => screen.getByTestId('picture').props.onError());

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/**
 * After each of the first three failures the picture is unmounted until its delay has passed. The
 * fourth failure is final.
 */
function failAllTries() {
  for (const delay of [1500, 3000, 6000]) {
    fail();
    expect(screen.queryByTestId('picture')).toBeNull();
    wait(delay);
  }
  fail();
}

test('a picture of ours that does not load can be tried again by hand', () => {
  show(OWN);
  failAllTries();
  fireEvent.press(screen.getByText('Image failed to load — tap to retry'));
  expect(screen.getByTestId('picture')).toBeTruthy();
});

test('a missing picture of another site is replaced by its name in the same size', () => {
  show('https://a.example/x.png');
  const height = () => StyleSheet.flatten(screen.getByLabelText('Chart').props.style).height;
  const before = height();
  failAllTries();
  expect(screen.getByText('Chart')).toBeTruthy();
  expect(height()).toBe(before);
});

test('a picture that gets no more data counts as failed', () => {
  show(OWN);
  // 38 seconds pass without a failure, because the progress after 19 starts the count again. The
  // last second completes 20 seconds of silence.
  wait(19_000);
  act(() => screen.getByTestId('picture').props.onProgress());
  wait(19_000);
  expect(screen.getByTestId('picture')).toBeTruthy();
  wait(1000);
  expect(screen.queryByTestId('picture')).toBeNull();
});

test('a picture that hangs is loaded again when the network is back, and a loaded one is left alone', () => {
  show(OWN);
  // A retry changes the picture's key, so a new instance proves a new load and the same instance
  // proves none.
  const first = screen.getByTestId('picture');
  act(signalImageRetry);
  const second = screen.getByTestId('picture');
  expect(second).not.toBe(first);
  act(() => second.props.onLoad({ source: { width: 100, height: 100 } }));
  act(signalImageRetry);
  expect(screen.getByTestId('picture')).toBe(second);
});

test('a picture takes its own aspect ratio, also when it mounts again, and opens once it has loaded', () => {
  const shape = () => {
    const { width, height } = StyleSheet.flatten(screen.getByLabelText('Chart').props.style);
    return height / width;
  };
  show(OWN);
  fireEvent.press(screen.getByLabelText('Chart'));
  expect(open).not.toHaveBeenCalled();
  act(() => screen.getByTestId('picture').props.onLoad({ source: { width: 100, height: 200 } }));
  expect(shape()).toBe(2);
  fireEvent.press(screen.getByLabelText('Chart'));
  expect(open).toHaveBeenCalledWith(expect.objectContaining({ kind: 'image' }));

  // The component's state is gone after this. The ratio 100 / 200 = 0.5 is kept outside it, so the
  // new mount is twice as high as wide before anything loads.
  screen.unmount();
  show(OWN);
  expect(shape()).toBe(2);
});
