import { setNetwork } from '@test/platform/network/network';
import { api } from '@/api/api';
import { rememberHint } from '@/api/origins/networkHints';
import { resolveCachedMediaUri } from '@/cache/media/mediaCache';
import { videoPosterUrl } from '@/files/video/videoAddresses';
import { videoCandidates } from './videoSources';

jest.mock('@/cache/media/mediaCache', () => ({ resolveCachedMediaUri: jest.fn(async () => null) }));

const chatVideo = api.sandboxFileUrl('c', 'a.mp4');
const libraryVideo = api.kbFileUrl('f', { rev: 2 });

const sourceNames = async (address: string, fileId?: string) =>
  (await videoCandidates(address, 'a.mp4', fileId)).map(({ uri, watch, download, cached }) =>
    [
      uri.startsWith('file:') ? 'copy' : (/as=(\w+)/.exec(uri)?.[1] ?? 'file'),
      watch && 'watched',
      download && 'downloaded',
      cached && `of ${new URL(cached.remote).pathname.split('/').at(-1)}`,
    ]
      .filter(Boolean)
      .join(' '),
  );

beforeEach(() => {
  setNetwork({ type: 'wifi', expensive: false });
  rememberHint({ net: 'global', media: true, at: 0 });
});

test('the file itself comes first on fast networks, its smaller copy on others', async () => {
  expect(await sourceNames(chatVideo)).toEqual(['file watched', 'stream']);
  setNetwork({ expensive: true });
  expect(await sourceNames(chatVideo)).toEqual(['stream', 'file']);
  expect(await sourceNames(`${chatVideo}&entry=b.mp4`)).toEqual(['file']);
});

test('a cached copy comes first, also if it was downloaded from the file’s other address', async () => {
  jest
    .mocked(resolveCachedMediaUri)
    .mockImplementation(async (address) =>
      address.includes('/download') && address.includes('rev=2') ? 'file:///a.mp4' : null,
    );
  expect(await sourceNames(libraryVideo, 'f')).toEqual(['copy of download', 'file watched', 'stream']);
  jest.mocked(resolveCachedMediaUri).mockResolvedValue(null);
});

test('a server that can’t stream library videos has no posters for them, either', async () => {
  expect(videoPosterUrl(libraryVideo)).toContain('as=poster');
  rememberHint({ net: 'global', media: false, at: 0 });
  expect(videoPosterUrl(libraryVideo)).toBeNull();
  expect(await sourceNames(libraryVideo, 'f')).toEqual(['file watched downloaded', 'stream']);
});
