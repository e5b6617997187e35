import { useCallback } from 'react';
import { session } from '@/api/session/session';
import { useIsMounted } from '@/lib/useIsMounted';

/** Returns a test for late results: is the page still open and the same user signed in? */
export function useStillWanted(userId: string): () => boolean {
  const isThere = useIsMounted();
  return useCallback(() => isThere() && session.getUserId() === userId, [isThere, userId]);
}
