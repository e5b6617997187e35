import { useCallback } from 'react';
import { session } from '@/api/session/session';
import { useIsMounted } from '@/lib/useIsMounted';

/**
 * For late responses: returns a function that tells whether the page is still open and the same user signed
 * in.
 */
export function useIsPageCurrent(userId: string): () => boolean {
  const isMounted = useIsMounted();
  return useCallback(() => isMounted() && session.getUserId() === userId, [isMounted, userId]);
}
