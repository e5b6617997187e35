import { act, fireEvent, render, screen } from '@testing-library/react-native';
import * as images from '@/cache/media/chatImages';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { CachedChatImage } from './CachedChatImage';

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
const address = () => screen.queryByLabelText('Photo')?.props.source[0].uri;
const happens = async (event: string, nativeEvent: object) => {
  await act(async () => void fireEvent(screen.getByLabelText('Photo'), event, { nativeEvent }));
};

beforeEach(() => jest.clearAllMocks());

test('a broken copy gives way to the picture in the net, which is asked for once more, and then fails once', async () => {
  jest
    .mocked(images.cachedChatImageUri)
    .mockReturnValueOnce('file:///old')
    .mockReturnValueOnce('file:///old');
  render(view(uri), { wrapper: ThemeProvider });
  expect(address()).toBe('file:///old');
  await happens('error', {});
  expect(address()).toBe(uri);
  await happens('error', {});
  expect(address()).toMatch(/^https:\/\/example\.com\/a\.png\?_r=\d+$/);
  expect(onError).not.toHaveBeenCalled();
  await happens('error', {});
  expect(onError).toHaveBeenCalledTimes(1);
});

test('without a network, a copy shows that a slow device has told of too late', async () => {
  jest
    .mocked(images.resolveCachedChatImageUri)
    .mockResolvedValueOnce(null)
    .mockResolvedValueOnce('file:///old');
  render(view(uri), { wrapper: ThemeProvider });
  await act(async () => {});
  expect(address()).toBe(uri);
  await happens('error', {});
  expect(address()).toBe('file:///old');
  expect(images.forgetChatImage).not.toHaveBeenCalled();
});

test('a picture that was loaded is kept without loading it again, and never shows for another address', async () => {
  render(view(uri), { wrapper: ThemeProvider });
  expect(address()).toBeUndefined();
  await act(async () => {});
  expect(address()).toBe(uri);
  await happens('load', { source: { width: 10, height: 10 } });
  expect(images.cacheChatImage).toHaveBeenCalledWith(uri, 'file:///shown');
  expect(onCacheReady).toHaveBeenCalledWith('file:///copy.png');

  screen.rerender(view('https://example.com/b.png'));
  expect(address()).toBeUndefined();
  await act(async () => {});
});
