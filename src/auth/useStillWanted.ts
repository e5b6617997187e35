import { useCallback } from 'react';
import { session } from '@/api/session/session';
import { useIsThere } from '@/lib/useIsThere';

/** Says whether what comes late still finds the page and the user that asked for it. */
export function useStillWanted(userId: string): () => boolean {
  const isThere = useIsThere();
  return useCallback(() => isThere() && session.getUserId() === userId, [isThere, userId]);
}
