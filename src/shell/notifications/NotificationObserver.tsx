/*
 * Turns a tapped notification into navigation to what it is about, while a user is signed in. Taps
 * come from the device's stored last tap or live through `onTap`. Both pass through `handle`,
 * which drops repeated taps and those of other accounts, before `open` chooses a built app, a chat
 * or another route. `handled` outlives the component, while `underway` belongs to one run of the
 * effect. Arriving notifications just refresh the threads.
 */
import { router, useNavigationContainerRef } from 'expo-router';
import { useEffect } from 'react';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { queryClient } from '@/cache/queryClient';
import { finishConversationActivityFromDirectStream } from '@/conversations/activity/replyEnds';
import { threadIn } from '@/conversations/threads/threadIn';
import { isBotThread } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useTranslation } from '@/i18n/translation';
import { closeDrawer } from '@/navigation/drawer/drawerState';
import { asHref, openAppSection, openBotChat } from '@/navigation/openRoutes';
import { type Conversation, returnToConversation } from '@/navigation/returnToConversation';
import { notifications } from '@/platform/system/notifications';
import type { NotificationTap } from '@/platform/system/notificationTypes';
import { isSection } from '@/shell/addresses/topRoutes';
import { useToast } from '@/ui/toast/ToastProvider';
import { isClaimedLaunchPush } from './launchPush';
import { type NotificationData, readNotificationData } from './notificationData';
import { pushResponseId, pushRoute, roomOfRoute } from './notificationRules';

const MOST_REMEMBERED = 100;
/**
 * Another try wouldn't change these answers, so such a tap counts as handled. After other errors
 * the same tap can be tried again.
 */
const FINAL_REFUSALS = [401, 403, 404];

/** Handled taps. When the observer starts again, the device reports the last one once more. */
const handled = new Set<string>();

function markHandled(id: string) {
  handled.add(id);
  // A Set keeps the order of insertion, so its first item is the oldest: adding a 101st id removes
  // the first one.
  const [oldest] = handled;
  if (handled.size > MOST_REMEMBERED && oldest) handled.delete(oldest);
  notifications.forgetLastTap();
}

async function openBuiltApp(appId: string, isCurrent: () => boolean) {
  const app = await api.getMyApp(appId);
  // The account may have changed during the request. Then nothing opens, and `handle` doesn't mark
  // the tap either.
  if (!isCurrent()) return;
  if (!app.app_url) throw new Error('The app has no page');
  const params = { url: app.app_url, title: app.title ?? '', appId: String(app.id) };
  router.push(asHref({ pathname: '/app-run', params }));
}

/** False if the conversation isn't open. */
type ReturnTo = (conversation: Conversation) => boolean;

function openRoute(route: string, returnTo: ReturnTo) {
  // A room that is already open is returned to, instead of being opened once more.
  const room = roomOfRoute(route);
  if (room && returnTo({ kind: 'room', id: room })) return;
  // Pushed above another page, a section would mount all tabs a second time.
  if (isSection(route)) openAppSection(route);
  else router.navigate(asHref(route));
}

function openReply(conversationId: string, data: NotificationData, route: string, returnTo: ReturnTo) {
  if (data.sessionId) {
    finishConversationActivityFromDirectStream(conversationId, data.sessionId, data.clientMessageId);
  }
  // Comes before the return below, so that a chat which is already open also loads the new reply.
  queryClient.invalidateQueries({ queryKey: ['messages', conversationId] });
  if (returnTo({ kind: 'chat', id: conversationId })) return;
  const thread = threadIn(queryClient.getQueryData(threadsQuery.queryKey), conversationId);
  if (isBotThread(thread)) openBotChat(conversationId);
  else openRoute(route, returnTo);
}

async function open(tap: NotificationTap, userId: string, isCurrent: () => boolean, returnTo: ReturnTo) {
  const data = readNotificationData(tap.data);
  if (data.type === 'app_build' && data.appId) return openBuiltApp(data.appId, isCurrent);
  const route = pushRoute(tap.data, userId);
  // Without a route nothing opens, yet the tap counts as handled, because `open` ends without an
  // error.
  if (!route) return;
  if (data.type === 'ai_reply' && data.conversationId)
    return openReply(data.conversationId, data, route, returnTo);
  openRoute(route, returnTo);
}

export function NotificationObserver() {
  const { t } = useTranslation();
  const { user, initializing } = useAuth();
  const toast = useToast();
  const screens = useNavigationContainerRef();
  // Undefined while the session is still being restored, so the effect waits and no tap is judged
  // against an unsettled user.
  const userId = initializing ? undefined : user?.id;

  useEffect(() => {
    if (!userId) return;
    let ended = false;
    const underway = new Set<string>();
    // The session can change before React cleans up this effect, so `ended` alone wouldn't be
    // enough.
    const isCurrent = () => !ended && session.getUserId() === userId;
    const returnTo: ReturnTo = (conversation) => returnToConversation(conversation, screens.getRootState());

    const handle = async (tap: NotificationTap) => {
      if (!isCurrent() || !tap.data) return;
      const { ownerId } = readNotificationData(tap.data);
      // A tap for another account is forgotten on the device but not added to `handled`. One that
      // names no owner goes on.
      if (ownerId && ownerId !== userId) return notifications.forgetLastTap();
      const id = pushResponseId(tap);
      if (isClaimedLaunchPush(id)) return markHandled(id);
      // The last tap and `onTap` may report the same tap. `underway` stops the second while the
      // first is still loading.
      if (handled.has(id) || underway.has(id)) return;

      underway.add(id);
      closeDrawer();
      try {
        await open(tap, userId, isCurrent, returnTo);
        if (isCurrent()) markHandled(id);
      } catch (error) {
        if (!isCurrent()) return;
        if (error instanceof ApiError && FINAL_REFUSALS.includes(error.status)) markHandled(id);
        toast.error(t('common.loadFailed'));
      } finally {
        // Runs after failures too; otherwise the id would stay blocked until the effect starts
        // again.
        underway.delete(id);
      }
    };

    // The launch screen learns of the user at the same moment, and first claims the tap that opened the app.
    queueMicrotask(() => {
      const last = notifications.lastTap();
      if (last) handle(last);
    });
    const leaveTaps = notifications.onTap(handle);
    const leaveArrivals = notifications.onArrival((data) => {
      const { ownerId } = readNotificationData(data);
      if (isCurrent() && (!ownerId || ownerId === userId))
        queryClient.invalidateQueries({ queryKey: ['threads'] });
    });
    return () => {
      ended = true;
      leaveTaps();
      leaveArrivals();
    };
  }, [userId, toast, t, screens]);

  return null;
}
