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
      download && 'whole',
      cached && `of ${new URL(cached.remote).pathname.split('/').at(-1)}`,
    ]
      .filter(Boolean)
      .join(' '),
  );

beforeEach(() => {
  setNetwork({ type: 'wifi', expensive: false });
  rememberHint({ net: 'global', media: true, at: 0 });
});

test('the file itself comes first where the line is fast, and its smaller copy elsewhere', async () => {
  expect(await sourceNames(chatVideo)).toEqual(['file watched', 'stream']);
  setNetwork({ expensive: true });
  expect(await sourceNames(chatVideo)).toEqual(['stream', 'file']);
  expect(await sourceNames(`${chatVideo}&entry=b.mp4`)).toEqual(['file']);
});

test('a copy on the device comes before all, under whichever address it was fetched', async () => {
  jest
    .mocked(resolveCachedMediaUri)
    .mockImplementation(async (address) =>
      address.includes('/download') && address.includes('rev=2') ? 'file:///a.mp4' : null,
    );
  expect(await sourceNames(libraryVideo, 'f')).toEqual(['copy of download', 'file watched', 'stream']);
  jest.mocked(resolveCachedMediaUri).mockResolvedValue(null);
});

test('a server that can not send parts of library videos has no still of them either', async () => {
  expect(videoPosterUrl(libraryVideo)).toContain('as=poster');
  rememberHint({ net: 'global', media: false, at: 0 });
  expect(videoPosterUrl(libraryVideo)).toBeNull();
  expect(await sourceNames(libraryVideo, 'f')).toEqual(['file watched whole', 'stream']);
});
