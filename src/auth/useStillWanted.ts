import { useCallback } from 'react';
import { session } from '@/api/session/session';
import { useIsMounted } from '@/lib/useIsMounted';

/**
 * For late responses: returns a function that tells whether the page is still open and the same user signed
 * in.
 */
export function useStillWanted(userId: string): () => boolean {
  const isThere = useIsMounted();
  return useCallback(() => isThere() && session.getUserId() === userId, [isThere, userId]);
}
