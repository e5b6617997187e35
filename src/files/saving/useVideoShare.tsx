import { useEffect, useState } from 'react';
import { useToast } from '@/ui/notices/useToast';
import { VideoShareCard } from './VideoShareCard';
import { createVideoShare } from './videoShare';

/** The screen has to render `card`. `notify` replaces the usual toast. */
export function useVideoShare(notify?: (text: string) => void) {
  const toast = useToast();
  const [share] = useState(() => createVideoShare((text) => (notify ?? toast.success)(text)));
  useEffect(() => {
    share.enter();
    return share.leave;
  }, [share]);
  return { share, card: <VideoShareCard share={share} /> };
}
