import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { threadsQuery } from '@/conversations/threads/threadsQuery';

type TitleOf = (conversationId: string) => string;

/** On other systems, this shows running replies outside the app. Android has no such place. */
export const startLiveActivityBridge = (_titleOf: TitleOf) => () => {};

export function LiveActivityBridge() {
  const queries = useQueryClient();
  useEffect(
    () =>
      startLiveActivityBridge((conversationId) => {
        const threads = queries.getQueryData(threadsQuery.queryKey)?.threads ?? [];
        const wanted = conversationId.toLowerCase();
        return threads.find(({ id }) => String(id).toLowerCase() === wanted)?.title ?? '';
      }),
    [queries],
  );
  return null;
}
