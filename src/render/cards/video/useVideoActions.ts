import { useState } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { checkMediaGone } from '@/cache/media/missingMedia';
import { isComplete, throttleProgress } from '@/files/downloadProgress';
import { saveAndShareActions } from '@/files/saving/defaultActions';
import { useVideoShare } from '@/files/saving/useVideoShare';
import type { ActionProgress } from '@/files/viewerItem';
import { useTranslation } from '@/i18n/translation';
import { useIsMounted } from '@/lib/useIsMounted';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';
import { useToast } from '@/ui/notices/useToast';

type VideoAction = 'save' | 'share';

/** Saving and sharing continue after the card has unmounted. */
export function useVideoActions(source: string, name: string, onGone: () => void) {
  const { t } = useTranslation();
  const toast = useToast();
  const { share: videoShare, card: shareSheet } = useVideoShare();
  const { running: action, run: runAlone } = useOneAtATime<VideoAction>();
  const [progress, setProgress] = useState<ActionProgress | null>(null);
  const isMounted = useIsMounted();
  // Android cuts downloads off soon after the display turns off.
  useKeepAwakeWhile(action !== null);

  const run = async (next: VideoAction) => {
    const uri = mediaUrl(source);
    const actions = saveAndShareActions(
      { uri, name, kind: 'video', mime: 'video/mp4' },
      {
        texts: { saved: t('chat.savedToPhotos'), failed: t('chat.videoActionFailed') },
        notify: toast,
        videoShare,
      },
    );
    const showProgress = (nextProgress: ActionProgress) => isMounted() && setProgress(nextProgress);
    const hasRun = await runAlone(async () => {
      setProgress(null);
      await actions[next](null, throttleProgress(showProgress, isComplete));
      return true;
    }, next);
    // The actions report failures themselves. One reason may be that the server has deleted the video.
    if (hasRun && (await checkMediaGone(uri).catch(() => 0))) onGone();
  };
  return { action, progress, run, shareSheet };
}
