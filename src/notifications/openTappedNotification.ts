/*
 * Opens the page that belongs to a tapped notification. A finished app is fetched and run;
 * everything else needs a route from `pushRoute`, and without one the tap does nothing. Replies
 * first bring the conversation's state up to date, then both replies and rooms prefer going back
 * to a page that already shows them over opening another.
 */
import { router } from 'expo-router';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { finishConversationActivityFromDirectStream } from '@/conversations/activity/replyEnds';
import { threadIn } from '@/conversations/threads/threadIn';
import { isBotThread } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { asHref, openAppSection, openBotChat, pushPage } from '@/navigation/openRoutes';
import type { Conversation } from '@/navigation/returnToConversation';
import type { NotificationTap } from '@/platform/system/notificationTypes';
import { isSection } from '@/shell/addresses/topRoutes';
import { type NotificationData, readNotificationData } from './notificationData';
import { pushRoute, roomOfRoute } from './notificationRules';

async function openBuiltApp(appId: string, isCurrent: () => boolean) {
  const app = await api.getMyApp(appId);
  // The tap may have become outdated while the request was running, and a late page must not cover
  // what the user has opened since.
  if (!isCurrent()) return;
  if (!app.app_url) throw new Error('The app has no page');
  const params = { url: app.app_url, title: app.title ?? '', appId: String(app.id) };
  pushPage({ pathname: '/app-run', params });
}

/** Goes back to a page that already shows the conversation. Returns false if there is none. */
export type ReturnTo = (conversation: Conversation) => boolean;

function openRoute(route: string, returnTo: ReturnTo) {
  const room = roomOfRoute(route);
  if (room && returnTo({ kind: 'room', id: room })) return;
  // For a section, `navigate` would mount all tabs a second time.
  if (isSection(route)) openAppSection(route);
  else router.navigate(asHref(route));
}

function openReply(conversationId: string, data: NotificationData, route: string, returnTo: ReturnTo) {
  if (data.sessionId) {
    finishConversationActivityFromDirectStream(conversationId, data.sessionId, data.clientMessageId);
  }
  // Messages cached before the reply arrived are marked as outdated, even when an open page is
  // reused below.
  queryClient.invalidateQueries({ queryKey: ['messages', conversationId] });
  if (returnTo({ kind: 'chat', id: conversationId })) return;
  // The thread list may not be cached yet; the reply then takes the normal route unless `threadIn`
  // finds a bot thread.
  const thread = threadIn(queryClient.getQueryData(threadsQuery.queryKey), conversationId);
  if (isBotThread(thread)) openBotChat(conversationId);
  else openRoute(route, returnTo);
}

export async function openTappedNotification(
  tap: NotificationTap,
  userId: string,
  isCurrent: () => boolean,
  returnTo: ReturnTo,
) {
  const data = readNotificationData(tap.data);
  // Has to come before `pushRoute`, which returns null for this type. Without an `appId`, the tap
  // therefore opens nothing.
  if (data.type === 'app_build' && data.appId) return openBuiltApp(data.appId, isCurrent);
  const route = pushRoute(tap.data, userId);
  if (!route) return;
  if (data.type === 'ai_reply' && data.conversationId)
    return openReply(data.conversationId, data, route, returnTo);
  openRoute(route, returnTo);
}
