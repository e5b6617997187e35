/*
 * Follows the address that CachedChatImage shows through loading, failure and storage, with the
 * image cache mocked. Each test sets what the cache finds, fires the image's own events and reads
 * the address from the rendered element.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import * as images from '@/cache/media/chatImages';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { CachedChatImage } from './CachedChatImage';

// By default nothing is stored on this device, so the picture comes from the server.
jest.mock('@/cache/media/chatImages', () => ({
  cachedChatImageUri: jest.fn(() => null),
  resolveCachedChatImageUri: jest.fn(async () => null),
  forgetChatImage: jest.fn(async () => {}),
  cacheChatImage: jest.fn(async () => 'file:///copy.png'),
}));
jest.mock('@/platform/pictures/pictureCache', () => ({
  cachedPictureUri: jest.fn(async () => 'file:///shown'),
}));

const uri = 'https://example.com/a.png';
const onError = jest.fn();
const onCacheReady = jest.fn();
const view = (of: string) => (
  <CachedChatImage uri={of} accessibilityLabel="Photo" onError={onError} onCacheReady={onCacheReady} />
);
/**
 * Undefined while the component has no address yet and draws an empty view without the label.
 */
const address = () => screen.queryByLabelText('Photo')?.props.source[0].uri;
/**
 * The asynchronous act lets the handler's awaits finish, such as the search for a copy, before the
 * test goes on.
 */
const fire = async (event: string, nativeEvent: object) => {
  await act(async () => void fireEvent(screen.getByLabelText('Photo'), event, { nativeEvent }));
};

beforeEach(() => jest.clearAllMocks());

test('after a broken local copy, the server is tried twice before the error is reported', async () => {
  // Two answers are needed because the component asks twice while mounting: once for its first
  // state and once in its effect.
  jest
    .mocked(images.cachedChatImageUri)
    .mockReturnValueOnce('file:///old')
    .mockReturnValueOnce('file:///old');
  render(view(uri), { wrapper: ThemeProvider });
  expect(address()).toBe('file:///old');
  await fire('error', {});
  expect(address()).toBe(uri);
  await fire('error', {});
  expect(address()).toMatch(/^https:\/\/example\.com\/a\.png\?_r=\d+$/);
  expect(onError).not.toHaveBeenCalled();
  await fire('error', {});
  expect(onError).toHaveBeenCalledTimes(1);
});

test('after a failed download, a local copy is shown that was found late', async () => {
  // The first answer is for the search on mounting and the second for the one after the failure.
  // The copy wasn't what failed, so it mustn't be forgotten.
  jest
    .mocked(images.resolveCachedChatImageUri)
    .mockResolvedValueOnce(null)
    .mockResolvedValueOnce('file:///old');
  render(view(uri), { wrapper: ThemeProvider });
  await act(async () => {});
  expect(address()).toBe(uri);
  await fire('error', {});
  expect(address()).toBe('file:///old');
  expect(images.forgetChatImage).not.toHaveBeenCalled();
});

test("a loaded picture is stored without another download, and isn't shown for another URL", async () => {
  render(view(uri), { wrapper: ThemeProvider });
  // Nothing is shown until the search for a local copy has ended, so that the server isn't asked
  // needlessly.
  expect(address()).toBeUndefined();
  await act(async () => {});
  expect(address()).toBe(uri);
  await fire('load', { source: { width: 10, height: 10 } });
  expect(images.cacheChatImage).toHaveBeenCalledWith(uri, 'file:///shown');
  expect(onCacheReady).toHaveBeenCalledWith('file:///copy.png');

  // The new address remounts the picture, so it starts empty again. The last act lets its pending
  // search end within the test.
  screen.rerender(view('https://example.com/b.png'));
  expect(address()).toBeUndefined();
  await act(async () => {});
});
