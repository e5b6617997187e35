import { useEffect, useRef, useState } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { session } from '@/api/session/session';
import { ensureValidAccessToken } from '@/api/session/tokenLifecycle';
import { mediaErrorStatus } from '@/cache/media/downloadMedia';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import type { MediaProgress } from '@/cache/media/mediaJobs';
import { explainPhotosDenied } from '@/files/saving/explainPhotosDenied';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { photosAllowed, saveToPhotos } from '@/platform/photoAlbum';
import { shareVideoAs } from '@/platform/shareFile';
import { askInSheet } from '@/ui/sheets/askInSheet';
import { useToast } from '@/ui/toast/ToastProvider';

const REPORT_MS = 250;

const COPY = {
  en: {
    refused: "This video can't go into Photos",
    why: "Photos doesn't support this video's format or size. You can save the original to Files.",
    files: 'Save to Files',
  },
  'zh-CN': {
    refused: '这个视频无法存入相册',
    why: '相册不支持这个视频的格式或尺寸。可以把原视频保存到“文件”。',
    files: '保存到“文件”',
  },
  'zh-TW': {
    refused: '這個影片無法存入相簿',
    why: '相簿不支援這個影片的格式或尺寸。可以把原影片儲存到「檔案」。',
    files: '儲存到「檔案」',
  },
};

export type VideoAction = 'save' | 'share';
type Progress = Parameters<MediaProgress>[0];

/** Saving a video of a chat to the album, and sharing it: one at a time. They go on when the card has gone. */
export function useVideoActions(source: string, name: string, onGone: () => void) {
  const { t } = useTranslation();
  const copy = useCopy(COPY);
  const toast = useToast();
  const running = useRef(false);
  const [action, setAction] = useState<VideoAction | null>(null);
  const [progress, setProgress] = useState<Progress | null>(null);
  const here = useRef(true);
  useEffect(() => {
    here.current = true;
    return () => {
      here.current = false;
    };
  }, []);

  const download = async () => {
    let toldAt = 0;
    const onProgress: MediaProgress = (now) => {
      const isAll = now.total > 0 && now.received >= now.total;
      if (!here.current || (!isAll && Date.now() - toldAt < REPORT_MS)) return;
      toldAt = Date.now();
      setProgress(now);
    };
    const freshUrl = async () => {
      await ensureValidAccessToken().catch(() => {});
      return mediaUrl(source);
    };
    return cacheRemoteMedia(await freshUrl(), name, null, { resumable: true, freshUrl, onProgress });
  };

  const share = async () => {
    const ownerId = session.getUserId();
    await shareVideoAs(await download(), name, 'video/mp4', () => session.getUserId() === ownerId);
  };
  const save = async () => {
    if (!(await photosAllowed())) return here.current ? explainPhotosDenied() : undefined;
    const video = await download();
    try {
      await saveToPhotos(video, name, 'video');
    } catch {
      const { refused: title, why: message, files: confirm } = copy;
      const agreed = await askInSheet({ title, message, confirm, cancel: t('common.cancel') });
      return agreed ? share() : undefined;
    }
    toast.success(t('chat.savedToPhotos'));
  };

  const run = async (next: VideoAction) => {
    if (running.current) return;
    running.current = true;
    setAction(next);
    setProgress(null);
    try {
      await (next === 'save' ? save() : share());
    } catch (error) {
      const isGone = [404, 410].includes(mediaErrorStatus(error));
      toast.error(t(isGone ? 'chat.videoExpired' : 'chat.videoActionFailed'));
      if (isGone) onGone();
    } finally {
      running.current = false;
      setAction(null);
      setProgress(null);
    }
  };
  return { action, progress, run };
}
