import { useEffect, useRef, useState } from 'react';
import { session } from '@/api/session/session';

/** Says whether what comes late still finds the page and the user that asked for it. */
export function useStillWanted(userId: string): () => boolean {
  const isThere = useRef(true);
  useEffect(() => {
    isThere.current = true;
    return () => {
      isThere.current = false;
    };
  }, []);
  const [isWanted] = useState(() => () => isThere.current && session.getUserId() === userId);
  return isWanted;
}
