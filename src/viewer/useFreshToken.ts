import { useEffect, useState } from 'react';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';

/** False until the access token can be used. Files that are opened after a long while would be refused. */
export function useFreshToken(): boolean {
  const [isFresh, setIsFresh] = useState(() => !session.accessExpiringSoon());
  useEffect(() => {
    let isHere = true;
    void ensureValidAccessToken().then(() => isHere && setIsFresh(true));
    return () => {
      isHere = false;
    };
  }, []);
  return isFresh;
}
