import { useEffect, useRef, useState } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { checkMediaGone } from '@/cache/media/missingMedia';
import { saveAndShare } from '@/files/saving/defaultActions';
import { useVideoShare } from '@/files/saving/useVideoShare';
import type { ActionProgress } from '@/files/viewerItem';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/toast/ToastProvider';

const REPORT_MS = 250;

export type VideoAction = 'save' | 'share';

/** Saving a video of a chat to the album, and sharing it: one at a time. They go on when the card has gone. */
export function useVideoActions(source: string, name: string, onGone: () => void) {
  const { t } = useTranslation();
  const toast = useToast();
  const { share: videoShare, card } = useVideoShare();
  const running = useRef(false);
  const [action, setAction] = useState<VideoAction | null>(null);
  const [progress, setProgress] = useState<ActionProgress | null>(null);
  const here = useRef(true);
  useEffect(() => {
    here.current = true;
    return () => {
      here.current = false;
    };
  }, []);

  const run = async (next: VideoAction) => {
    if (running.current) return;
    running.current = true;
    setAction(next);
    setProgress(null);
    let toldAt = 0;
    const uri = mediaUrl(source);
    const actions = saveAndShare(
      { uri, name, kind: 'video', mime: 'video/mp4' },
      {
        texts: { saved: t('chat.savedToPhotos'), failed: t('chat.videoActionFailed') },
        notify: toast,
        videoShare,
      },
    );
    await actions[next](null, (now) => {
      const isAll = now.total > 0 && now.received >= now.total;
      if (!here.current || (!isAll && Date.now() - toldAt < REPORT_MS)) return;
      toldAt = Date.now();
      setProgress(now);
    });
    running.current = false;
    setAction(null);
    setProgress(null);
    if (await checkMediaGone(uri).catch(() => 0)) onGone();
  };
  return { action, progress, run, card };
}
