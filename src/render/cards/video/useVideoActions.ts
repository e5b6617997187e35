import { useEffect, useRef, useState } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { checkMediaGone } from '@/cache/media/missingMedia';
import { calmly, isWhole } from '@/files/downloadProgress';
import { saveAndShare } from '@/files/saving/defaultActions';
import { useVideoShare } from '@/files/saving/useVideoShare';
import type { ActionProgress } from '@/files/viewerItem';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/toast/ToastProvider';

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
    const uri = mediaUrl(source);
    const actions = saveAndShare(
      { uri, name, kind: 'video', mime: 'video/mp4' },
      {
        texts: { saved: t('chat.savedToPhotos'), failed: t('chat.videoActionFailed') },
        notify: toast,
        videoShare,
      },
    );
    const show = (now: ActionProgress) => here.current && setProgress(now);
    await actions[next](null, calmly(show, isWhole));
    running.current = false;
    setAction(null);
    setProgress(null);
    if (await checkMediaGone(uri).catch(() => 0)) onGone();
  };
  return { action, progress, run, card };
}
