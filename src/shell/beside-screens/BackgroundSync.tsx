import { useQuery } from '@tanstack/react-query';
import { Image } from 'expo-image';
import { useEffect } from 'react';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { ownProfileKey } from '@/auth/profile/useFreshProfile';
import { queryClient } from '@/cache/queryClient';
import type { QueryKind } from '@/cache/queryKinds';
import { activityStore } from '@/conversations/activity/activityStore';
import { useTranslation } from '@/i18n/translation';
import { AppBadgeSync } from '@/notifications/AppBadgeSync';
import { syncCalendarNotifications, syncReminderNotifications } from '@/notifications/localReminders';
import { registerForPushToken } from '@/notifications/pushRegistration';
import { appState } from '@/platform/system/appState';
import { todayPulseQuery } from '@/routines/today/useTodayPulse';
import { projectsQuery } from '@/work/library/projectQueries';

const MINUTE_MS = 60_000;
const CALENDAR_AHEAD_MS = 90 * 24 * 60 * MINUTE_MS;
const PREFETCHED_PICTURES = 8;

/** Keeps the profile, reminders and the app badge up to date while any screen is open. */
export function BackgroundSync() {
  const userId = useAuth().user?.id;

  useEffect(() => {
    if (!userId) return;
    return appState.subscribe((phase) => {
      if (phase === 'active' && session.getUserId() === userId) registerForPushToken();
    });
  }, [userId]);

  if (!userId) return null;
  return (
    <>
      <OwnProfileSync userId={userId} />
      <ReminderNotifSync userId={userId} />
      <CalendarNotifSync userId={userId} />
      <AppBadgeSync userId={userId} />
      <WarmCaches />
    </>
  );
}

function OwnProfileSync({ userId }: { userId: string }) {
  const { applyProfile } = useAuth();
  useQuery({
    queryKey: ownProfileKey(userId),
    queryFn: async ({ signal }) => {
      const before = session.getUser();
      const { id, name, avatar, profile_completed } = await api.getProfile({ ownerId: userId, signal });
      const isNew =
        name !== before?.name || avatar !== before?.avatar || profile_completed !== before?.profile_completed;
      // A change made on this device during the request is newer.
      if (isNew && session.getUser() === before)
        await applyProfile(userId, { id, name, avatar, profile_completed });
      return true;
    },
  });
  return null;
}

/** A reply may have created a reminder, so reminders are read right after each reply. */
function useRefetchAfterReplies(refetch: (options: { cancelRefetch: boolean }) => Promise<unknown>) {
  const isReplying = activityStore.use(({ streamingIds }) => streamingIds.size > 0);
  useEffect(() => {
    if (!isReplying) void refetch({ cancelRefetch: false });
  }, [isReplying, refetch]);
}

function ReminderNotifSync({ userId }: { userId: string }) {
  const { data, refetch } = useQuery({
    queryKey: ['today-tasks-all', userId],
    queryFn: () => api.getTasks('pending', 'all'),
  });
  useRefetchAfterReplies(refetch);
  useEffect(() => {
    if (data) syncReminderNotifications(data, userId);
  }, [data, userId]);
  return null;
}

function CalendarNotifSync({ userId }: { userId: string }) {
  const { data, refetch } = useQuery({
    queryKey: ['calendar-notification-events', userId],
    queryFn: () => {
      const now = Date.now();
      return api.getCalendarEvents(
        new Date(now).toISOString(),
        new Date(now + CALENDAR_AHEAD_MS).toISOString(),
      );
    },
    refetchInterval: MINUTE_MS,
  });
  useRefetchAfterReplies(refetch);
  useEffect(() => {
    if (data) syncCalendarNotifications(data, userId);
  }, [data, userId]);
  return null;
}

const prefetchPicture = (path: string | null | undefined) =>
  path && Image.prefetch(mediaUrl(path)).catch(() => false);

async function prefetchApps<App extends { preview_url?: string | null }>(
  kind: QueryKind,
  read: () => Promise<readonly App[]>,
) {
  await queryClient.prefetchQuery({ queryKey: [kind], queryFn: read });
  const apps = queryClient.getQueryData<readonly App[]>([kind]) ?? [];
  for (const { preview_url } of apps.slice(0, PREFETCHED_PICTURES)) prefetchPicture(preview_url);
}

/** Loads what the drawer's sections show first. */
function WarmCaches() {
  const { user } = useAuth();
  const { i18n } = useTranslation();
  const { language } = i18n;
  const avatar = user?.avatar;

  useEffect(() => {
    prefetchPicture(avatar);
    void queryClient.prefetchQuery(projectsQuery);
    prefetchApps('my-apps', api.listMyApps);
    prefetchApps('app-saves', api.listAppSaves);
    queryClient.prefetchQuery({ ...todayPulseQuery(language), staleTime: MINUTE_MS });
  }, [avatar, language]);
  return null;
}
