import { act, renderHook } from '@testing-library/react-native';
import { useVideoPlayer } from './videoPlayer.web';

const mockAddresses = new Map<string, (address: string) => void>();
jest.mock('../files/fileSystem', () => ({
  displayUri: (uri: string) => new Promise<string>((resolve) => mockAddresses.set(uri, resolve)),
}));

class Video extends EventTarget {
  style = {};
  src = '';
  play = jest.fn(async () => {});
  pause() {}
  load() {}
  hasAttribute = () => this.src !== '';
  removeAttribute() {
    this.src = '';
  }
}

let video: Video;
beforeEach(() => {
  video = new Video();
  Object.assign(globalThis, { document: { createElement: () => video } });
});
afterEach(() => Reflect.deleteProperty(globalThis, 'document'));

const find = (uri: string) => act(async () => mockAddresses.get(uri)?.(`blob:${uri}`));

test("a video isn't loaded after its page has closed", async () => {
  const page = renderHook(() => useVideoPlayer({ uri: 'file:///a.mp4' }, true));
  page.unmount();
  await find('file:///a.mp4');
  expect(video.src).toBe('');
});

test('of two videos that load at the same time, the latest is shown', async () => {
  const { result } = renderHook(() => useVideoPlayer(null));
  void result.current.load('file:///slow.mp4');
  void result.current.load('file:///b.mp4');
  await find('file:///b.mp4');
  await find('file:///slow.mp4');
  expect(video.src).toBe('blob:file:///b.mp4');
});
