/*
 * Renders nothing; on mount it gives the bridge a title lookup that reads the cached thread list
 * without fetching and yields '' when no thread matches.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { threadsQuery } from '@/conversations/threads/threadsQuery';

type TitleOf = (conversationId: string) => string;

/** Does nothing: Android can't show running replies outside the app. */
export const startLiveActivityBridge = (_titleOf: TitleOf) => () => {};

export function LiveActivityBridge() {
  const queries = useQueryClient();
  useEffect(
    () =>
      startLiveActivityBridge((conversationId) => {
        const threads = queries.getQueryData(threadsQuery.queryKey)?.threads ?? [];
        // Both sides are compared as lower-case strings, so a numeric thread id matches too.
        const lowerCaseId = conversationId.toLowerCase();
        return threads.find(({ id }) => String(id).toLowerCase() === lowerCaseId)?.title ?? '';
      }),
    [queries],
  );
  return null;
}
