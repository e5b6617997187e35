import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { apiRoot } from '@/api/origins/apiOrigins';
import { cacheChatImage } from '@/cache/media/chatImages';
import type { Rows } from '@/chat/state/rowChanges';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { useCachedPictures } from './useCachedPictures';

jest.mock('@/cache/media/chatImages', () => ({
  cacheChatImage: jest.fn(async () => ''),
  cachedChatImageUri: () => null,
  resolveCachedChatImageUri: async () => null,
}));
jest.mock('@/platform/pictures/pictureCache', () => ({ cachedPictureUri: async () => 'file:///shown' }));

beforeEach(() => jest.clearAllMocks());

test('pictures are cached from the addresses that are shown: those of other sites go through the service', () => {
  const pictures = ['/api/sandbox/c/files/download?path=a.png', 'https://stranger.example/b.png'];
  const attachments = pictures.map((src) => ({ type: 'image', src, name: 'a', alt: 'a' }) as const);
  renderHook(() => useCachedPictures([{ id: '1', role: 'user', attachments }]));
  expect(jest.mocked(cacheChatImage).mock.calls).toEqual([
    [`${apiRoot()}/sandbox/c/files/download?path=a.png`],
    [`${apiRoot()}/img?url=https%3A%2F%2Fstranger.example%2Fb.png`],
  ]);
});

const SEEN = 'https://example.com/seen.png';
const ROWS: Rows = [
  { id: '1', role: 'user', attachments: [{ type: 'image', src: SEEN, name: 'a', alt: 'a' }] },
];
function Chat() {
  useCachedPictures(ROWS);
  return <CachedChatImage uri={chatImageUrl(SEEN)} accessibilityLabel="Photo" />;
}

test('the cached copy of a visible picture is made from the displayed file, without another request', async () => {
  render(<Chat />, { wrapper: ThemeProvider });
  await act(async () => {});
  expect(cacheChatImage).not.toHaveBeenCalled();
  await act(async () => {
    fireEvent(screen.getByLabelText('Photo'), 'load', { nativeEvent: { source: { width: 1, height: 1 } } });
  });
  expect(jest.mocked(cacheChatImage).mock.calls[0]).toEqual([chatImageUrl(SEEN), 'file:///shown']);
});
