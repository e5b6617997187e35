import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { mediaErrorStatus } from '@/cache/media/downloadMedia';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { previewModeUrl } from '@/files/previewAddress';
import { videoEndpoint } from '@/files/video/videoAddresses';
import type { ActionProgress } from '@/files/viewerItem';
import { copyNow } from '@/i18n/useCopy';
import { pause } from '@/lib/pause';
import { saveToPhotos } from '@/platform/pictures/photoAlbum';
import { downloadProgressText } from '../downloadProgress';
import { type AlbumPlan, type PictureSize, readAlbumPlan } from './albumPlan';

const POLL_EVERY_MS = 2000;
const MAX_UNANSWERED = 5;
/** Making the copy may take long, but not without any progress. */
const MAX_STANDSTILL_MS = 180_000;
const MAX_WAIT_MS = 1_200_000;

const COPY = {
  en: {
    converting: 'Preparing phone version {percent}%',
    downloading: 'Downloading phone version {progress}',
  },
  'zh-CN': { converting: '正在准备手机版 {percent}%', downloading: '正在下载手机版 {progress}' },
  'zh-TW': { converting: '正在準備手機版 {percent}%', downloading: '正在下載手機版 {progress}' },
};

type OnProgress = (progress: ActionProgress) => void;
type CopyPlan = Extract<AlbumPlan, { album: 'copy' }>;

export type AlbumSaveResult =
  | { saved: 'original' }
  | { saved: 'copy'; size: PictureSize | null; source: PictureSize | null }
  /** The server hasn't finished the copy. */
  | { saved: 'none'; source: PictureSize | null };

type AlbumSave = {
  /** Null if the video is only on this device. */
  address: string | null;
  name: string;
  /** Returns the URI of the downloaded file. */
  downloadOriginal: (onProgress: OnProgress) => Promise<string>;
  onProgress?: OnProgress;
};

class AlbumError extends Error {}

/** Tells a video that the album refuses from a failed download. */
export const albumFailed = (error: unknown): boolean => error instanceof AlbumError;

async function saveToAlbum(video: string, name: string) {
  try {
    await saveToPhotos(video, name, 'video');
  } catch (error) {
    throw new AlbumError(error instanceof Error ? error.message : String(error));
  }
}

const phoneCopyName = (name: string) => `${name.replace(/\.[a-z\d]{2,5}$/i, '') || 'video'}.mp4`;

/** If another account signs in meanwhile, its user must not get the video. */
function sameUserCheck() {
  const ownerId = session.getUserId();
  return () => {
    if (session.getUserId() !== ownerId) throw new Error('album save stopped');
  };
}

/**
 * Waits until the server has made the copy, and returns its last plan, which may be to save the original after all.
 * Null if that takes too long.
 */
async function waitForCopy(
  video: string,
  first: CopyPlan,
  onProgress: OnProgress,
  assertSameUser: () => void,
) {
  const startedAt = Date.now();
  let plan: AlbumPlan = first;
  let [highestProgress, progressAt] = [-1, startedAt];
  let unanswered = 0;
  while (plan.album === 'copy' && !plan.ready) {
    if (plan.progress > highestProgress) [highestProgress, progressAt] = [plan.progress, Date.now()];
    const percent = String(Math.min(99, Math.round(plan.progress * 100)));
    const label = copyNow(COPY).converting.replace('{percent}', percent);
    onProgress({ received: 0, total: 0, label });
    if (Date.now() - progressAt > MAX_STANDSTILL_MS || Date.now() - startedAt > MAX_WAIT_MS) return null;
    await pause(POLL_EVERY_MS);
    assertSameUser();
    const next = await readAlbumPlan(video);
    unanswered = next ? 0 : unanswered + 1;
    if (unanswered >= MAX_UNANSWERED) return null;
    plan = next ?? plan;
  }
  return plan;
}

async function fetchPhoneCopy(video: string, { name, onProgress }: AlbumSave): Promise<string> {
  const freshUrl = async () => {
    await ensureValidAccessToken();
    return mediaUrl(previewModeUrl(mediaUrl(video), 'album'));
  };
  try {
    return await cacheRemoteMedia(await freshUrl(), phoneCopyName(name), {
      resumable: true,
      freshUrl,
      onProgress(progress) {
        const label = copyNow(COPY).downloading.replace('{progress}', downloadProgressText(progress));
        onProgress?.({ ...progress, label });
      },
    });
  } catch (error) {
    // 404 means that the copy is missing, not the video.
    throw mediaErrorStatus(error) === 404 ? new Error('phone copy not available') : error;
  }
}

/**
 * If the album can't store the video, saves a copy that the server makes. Fails if the download fails or if
 * the album refuses the video (`albumFailed`).
 */
export async function saveVideoToAlbum(save: AlbumSave): Promise<AlbumSaveResult> {
  const { address, name, downloadOriginal, onProgress = () => {} } = save;
  const assertSameUser = sameUserCheck();
  const video = address && videoEndpoint(address) ? address : null;
  const plan = video ? await readAlbumPlan(video) : null;
  if (video && plan?.album === 'copy') {
    const lastPlan = await waitForCopy(video, plan, onProgress, assertSameUser);
    if (!lastPlan) return { saved: 'none', source: plan.source };
    if (lastPlan.album === 'copy' && lastPlan.ready) {
      const copy = await fetchPhoneCopy(video, save);
      assertSameUser();
      await saveToAlbum(copy, phoneCopyName(name));
      return { saved: 'copy', size: lastPlan.size, source: lastPlan.source ?? plan.source };
    }
  }
  const file = await downloadOriginal(onProgress);
  assertSameUser();
  await saveToAlbum(file, name);
  return { saved: 'original' };
}
