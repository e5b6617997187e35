import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useViewerVisible } from '@/computers/live-frame/useViewerVisible';
import { settleBrowserLogin } from './sign-in/loginNotes';

const POLL_MS = 3000;

/**
 * Polls for a form that a web page in the user's cloud browser asks the user to fill in, whichever chat the
 * page belongs to.
 */
export function usePendingRequest(userId: string) {
  const [answered, setAnswered] = useState<ReadonlySet<string>>(new Set());
  const { data } = useQuery({
    queryKey: ['browser-request', userId],
    queryFn: async ({ signal }): Promise<BrowserLoginRequest | null> => {
      const request = await api.pendingBrowserLogin('', { ownerId: userId, signal });
      return request && { ...request, status: 'pending' };
    },
    enabled: useViewerVisible(),
    refetchInterval: POLL_MS,
    // An answered request must not come back when the page is opened again.
    gcTime: 0,
    retry: false,
  });
  return {
    request: data && !answered.has(data.request_id) ? data : null,
    markAnswered(requestId: string, status: string) {
      setAnswered((ids) => new Set(ids).add(requestId));
      settleBrowserLogin(requestId, status);
    },
  };
}
