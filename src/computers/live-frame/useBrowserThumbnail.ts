/*
 * Follows the user's browser thumbnail while the hook is enabled and the page is visible, and
 * returns the last known one even while following pauses.
 */
import { useEffect } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import { followThumbnail, useThumbnailOf } from './browserThumbnail';
import { useViewerVisible } from './useViewerVisible';

export function useBrowserThumbnail(enabled: boolean): string {
  const userId = useAuth().user?.id ?? '';
  const isActive = useViewerVisible() && enabled;
  useEffect(() => (isActive ? followThumbnail(userId) : undefined), [isActive, userId]);
  const last = useThumbnailOf(userId);
  return enabled ? last : '';
}
