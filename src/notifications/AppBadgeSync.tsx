import { useQuery } from '@tanstack/react-query';
import { useEffect, useSyncExternalStore } from 'react';
import { getChatActivitySnapshot, subscribeChatActivity } from '@/conversations/activity/activityStore';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { setAppBadgeCount } from './appBadge';

const MINUTE_MS = 60_000;

const isFeedConnected = () => getChatActivitySnapshot().connection === 'connected';

/** Shows the number of unread messages on the app's icon. */
export function AppBadgeSync({ userId }: { userId: string }) {
  const isConnected = useSyncExternalStore(subscribeChatActivity, isFeedConnected, isFeedConnected);
  const { data: count } = useQuery({
    ...threadsQuery,
    refetchInterval: isConnected ? false : MINUTE_MS,
    select: ({ unread_total }) => unread_total ?? 0,
  });
  useEffect(() => {
    // A count of 0 removes notifications of messages, so an unknown count must not pass as 0.
    if (count !== undefined) setAppBadgeCount(count, userId);
  }, [count, userId]);
  return null;
}
