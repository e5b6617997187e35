import { useQuery } from '@tanstack/react-query';
import { useEffect, useSyncExternalStore } from 'react';
import { getChatActivitySnapshot, subscribeChatActivity } from '@/conversations/activity/activityStore';
import { threadsQuery, threadsWereLoaded } from '@/conversations/threads/threadsQuery';
import { setAppBadgeCount } from './appBadge';

const MINUTE_MS = 60_000;

const isFeedConnected = () => getChatActivitySnapshot().connection === 'connected';

/** Shows the number of unread messages on the app's icon. */
export function AppBadgeSync({ userId }: { userId: string }) {
  const isConnected = useSyncExternalStore(subscribeChatActivity, isFeedConnected, isFeedConnected);
  const { data: count, dataUpdatedAt } = useQuery({
    ...threadsQuery,
    refetchInterval: isConnected ? false : MINUTE_MS,
    select: ({ unread_total }) => unread_total ?? 0,
  });
  // A count of 0 removes notifications of messages: one that was stored may be outdated.
  const isKnown = dataUpdatedAt > 0 && threadsWereLoaded();
  useEffect(() => {
    if (isKnown && count !== undefined) setAppBadgeCount(count, userId);
  }, [isKnown, count, userId]);
  return null;
}
