import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { CHAT_IMAGE } from '@/cache/media/chatImages';
import { cacheRemoteMedia, readCachedRemoteText, resolveCachedMediaUri } from '@/cache/media/mediaCache';
import { checkMediaGone } from '@/cache/media/missingMedia';
import { DECK_EXTS, fileExt } from '@/files/fileTypes';
import { pagedDocument, pageImageUrl, pageTier } from '@/files/pagedDocument';
import { smoothVideoUrl } from '@/files/video/videoAddresses';
import { revisionOf, type ViewerTarget, withRevision } from '@/files/viewerTarget';
import { screenSize } from '@/platform/screen/screenSize';
import { readPreviewText } from '../text/readPreviewText';
import {
  METERED_CLIP_MAX_S,
  PRELOAD_PAGE_COUNT,
  SLIDES_MANIFEST_MAX_CHARS,
  STREAM_CLIP_MAX_S,
} from '../viewerLimits';
import { isFastRoute, isMetered } from './networkClass';
import { fetchSmoothCopy } from './smoothCopies';

export type PreloadItem = ViewerTarget & {
  name: string;
  fileId?: string;
  /** In seconds. */
  duration?: number;
};

const fetchFile = (address: string, name: string) =>
  cacheRemoteMedia(mediaUrl(address), name, { background: true });

async function firstPages(uri: string, { name, pages }: PreloadItem): Promise<string[]> {
  if (pages.length) return pages.slice(0, PRELOAD_PAGE_COUNT);
  const manifest: unknown = JSON.parse(
    await readCachedRemoteText(mediaUrl(uri), 'slides-manifest.json', SLIDES_MANIFEST_MAX_CHARS),
  );
  const document = pagedDocument(manifest, DECK_EXTS.has(fileExt(name)));
  const tier = pageTier(screenSize.window().width, screenSize.pixelRatio());
  const count = Math.min(document.count, PRELOAD_PAGE_COUNT);
  return Array.from({ length: count }, (_, page) => pageImageUrl(uri, document, page, tier));
}

/** On a fast network the whole video is downloaded; on others the smaller copy, if the clip is short. */
async function fetchVideo(
  uri: string,
  smallerUrl: string,
  { name, duration }: PreloadItem,
): Promise<boolean> {
  if (await isFastRoute()) {
    await fetchFile(uri, name);
    return true;
  }
  const isOnMetered = await isMetered();
  const maxSeconds = isOnMetered ? METERED_CLIP_MAX_S : STREAM_CLIP_MAX_S;
  const isTooLong = duration === undefined ? isOnMetered : duration > maxSeconds;
  if (isTooLong) return false;
  return (await resolveCachedMediaUri(mediaUrl(uri), name)) !== null || fetchSmoothCopy(smallerUrl);
}

async function fetchUnlessMetered(uri: string, name: string): Promise<boolean> {
  if (await isMetered()) return false;
  await fetchFile(uri, name);
  return true;
}

/** Returns false if the network is too slow or expensive for the file. */
export async function preloadFile(item: PreloadItem): Promise<boolean> {
  const { uri, kind, name, fileId } = item;
  await ensureValidAccessToken();
  if (await checkMediaGone(mediaUrl(uri))) return true;
  switch (kind) {
    case 'slides': {
      const revision = fileId ? revisionOf(uri) : null;
      const pages = await firstPages(uri, item);
      await Promise.all(
        pages.map((page) => fetchFile(fileId ? withRevision(page, revision) : page, CHAT_IMAGE)),
      );
      return true;
    }
    case 'spreadsheet':
      await fetchFile(uri, 'spreadsheet-preview.html');
      return true;
    case 'html':
      await fetchFile(uri, 'document.html');
      return true;
    case 'text':
    case 'markdown':
      await readPreviewText(uri);
      return true;
    case 'video': {
      const smallerUrl = smoothVideoUrl(uri);
      return smallerUrl ? fetchVideo(uri, smallerUrl, item) : fetchUnlessMetered(uri, name);
    }
    case 'audio':
      return fetchUnlessMetered(uri, name);
    case 'pdf':
      return fetchUnlessMetered(uri, `${name}.pdf`);
    default:
      return true;
  }
}
