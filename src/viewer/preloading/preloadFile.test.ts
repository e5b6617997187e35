import { setNetwork } from '@test/platform/network/network';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import { rememberHint } from '@/api/origins/networkHints';
import { cacheRemoteMedia, readCachedRemoteText } from '@/cache/media/mediaCache';
import { preloadFile } from './preloadFile';

jest.mock('@/cache/media/mediaCache', () => ({
  cacheRemoteMedia: jest.fn(async () => 'file:///here'),
  resolveCachedMediaUri: async () => null,
  readCachedRemoteText: jest.fn(),
}));

const downloadedNames = () => jest.mocked(cacheRemoteMedia).mock.calls.map(([, name]) => name);
beforeEach(() => jest.clearAllMocks());

const SMALLER_COPY = 'smooth-video.mp4';
test.each([
  ['cellular', 'global', undefined, null],
  ['cellular', 'global', 15, SMALLER_COPY],
  ['cellular', 'global', 30, null],
  ['wifi', 'cn', 50, SMALLER_COPY],
  ['wifi', 'cn', 90, null],
  ['wifi', 'cn', undefined, SMALLER_COPY],
  ['wifi', 'global', 900, 'clip.mp4'],
] as const)('a video over %s (%s network) of %p seconds preloads %s', async (type, net, duration, name) => {
  setNetwork({ type });
  rememberHint({ net, media: true, at: 0 });
  const uri = api.sandboxFileUrl('c', `${type}${duration}${net}.mp4`);
  const isLoaded = await preloadFile({ kind: 'video', uri, pages: [], name: 'clip.mp4', duration });
  expect([isLoaded, downloadedNames()]).toEqual([name !== null, name ? [name] : []]);
});

test('preloads the first pages of a document in the displayed version', async () => {
  jest.mocked(readCachedRemoteText).mockResolvedValue(JSON.stringify({ count: 2, version: 3, hash: 'h' }));
  const uri = `${mediaUrl('/api/knowledge-base/preview?file_id=1&as=slides')}&rev=4`;
  await preloadFile({ kind: 'slides', uri, pages: [], name: 'a.pdf', fileId: '1' });
  const pages = jest.mocked(cacheRemoteMedia).mock.calls.map(([address]) => new URL(address).search);
  expect(pages).toEqual([
    '?file_id=1&rev=4&as=slide&page=0&w=1440&h=h',
    '?file_id=1&rev=4&as=slide&page=1&w=1440&h=h',
  ]);
});
