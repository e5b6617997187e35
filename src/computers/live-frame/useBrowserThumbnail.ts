import { useEffect, useState } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { browserThumbnail } from './browserThumbnails';
import { useViewerVisible } from './useViewerVisible';

/** A small picture of the cloud browser, new every few seconds; empty before the first one. */
export function useBrowserThumbnail(enabled: boolean, chatId = ''): string {
  const userId = useAuth().user?.id ?? '';
  const isActive = useViewerVisible() && enabled;
  const [picture, setPicture] = useState(() => (enabled ? browserThumbnail(userId, chatId).image.get() : ''));
  useEffect(() => {
    if (!isActive) return;
    const { image, hold } = browserThumbnail(userId, chatId);
    const show = () => setPicture(image.get());
    show();
    const stops = [image.subscribe(show), hold()];
    return () => {
      for (const stop of stops) stop();
    };
  }, [isActive, userId, chatId]);
  return picture;
}
