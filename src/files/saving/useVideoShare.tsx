import { useEffect, useState } from 'react';
import { useToast } from '@/ui/toast/ToastProvider';
import { VideoShareCard } from './VideoShareCard';
import { createVideoShare } from './videoShare';

/** Sharing videos from one screen, which draws the card. Another place for its notices can be named. */
export function useVideoShare(notify?: (text: string) => void) {
  const toast = useToast();
  const [share] = useState(() => createVideoShare((text) => (notify ?? toast.success)(text)));
  useEffect(() => {
    share.enter();
    return share.leave;
  }, [share]);
  return { share, card: <VideoShareCard share={share} /> };
}
