import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useViewerVisible } from '@/computers/live-frame/useViewerVisible';
import { useAfterPause } from '@/ui/controls/useAfterPause';
import { addBrowserLogin, settleBrowserLogin, useBrowserLogins } from './sign-in/loginNotes';

const ASK_AGAIN_MS = 3000;

/** What a page in the user's cloud browser waits for, whichever chat it works for. */
export function usePendingRequest(userId: string) {
  const [answered, setAnswered] = useState<ReadonlySet<string>>(new Set());
  const { data } = useQuery({
    queryKey: ['browser-request', userId],
    queryFn: async ({ signal }): Promise<BrowserLoginRequest | null> => {
      const request = await api.pendingBrowserLogin('', { ownerId: userId, signal });
      return request && { ...request, status: 'pending' };
    },
    enabled: useViewerVisible(),
    refetchInterval: ASK_AGAIN_MS,
    staleTime: 0,
    retry: false,
  });
  const newest = data && !answered.has(data.request_id) ? data : null;

  // The server tells of the newest only. In the place of the one that is being answered, it would get what was meant
  // for another site: it has to wait.
  const [shown, setShown] = useState(newest);
  const notes = useBrowserLogins(shown?.conversation_id ?? '');
  const isOver =
    !shown ||
    answered.has(shown.request_id) ||
    notes.some(({ request_id, status }) => request_id === shown.request_id && status !== 'pending');
  const request = newest && !isOver ? shown : newest;
  if (request?.request_id !== shown?.request_id) setShown(request);
  useEffect(() => {
    // So that we hear of its end.
    if (request?.conversation_id) addBrowserLogin(request.conversation_id, request);
  }, [request]);

  return {
    request: useAfterPause(request, request?.request_id) ?? null,
    /** Also while the next one is about to come up. */
    isAsked: request !== null,
    /** The server may still tell of it for a moment. */
    settle(requestId: string, status: string) {
      setAnswered((ids) => new Set(ids).add(requestId));
      // The chat that asked shows it, too.
      settleBrowserLogin(requestId, status);
    },
  };
}
