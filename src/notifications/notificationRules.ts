import { session } from '@/api/session/session';
import { isNotificationConversationVisible } from '@/navigation/visibleConversations';
import { appState } from '@/platform/system/appState';
import type { NotificationTap } from '@/platform/system/notificationTypes';
import { routeFromOutside } from '@/shell/addresses/outsideRoutes';
import { readNotificationData } from './notificationData';

export const roomOfRoute = (route: string | undefined) => route?.match(/^\/rooms\/([^?#/]+)/)?.[1];

/** True for a reply or a friend's message, as opposed to reminders and news. */
export function isMessage(data: unknown): boolean {
  const { type, route } = readNotificationData(data);
  return type === 'ai_reply' || roomOfRoute(route) !== undefined;
}

/** Returns false for a notification that must not appear, for example one about the conversation on screen. */
export function handleNotification(data: unknown): boolean {
  const { ownerId, type, route, conversationId } = readNotificationData(data);
  if (ownerId && ownerId !== session.getUserId()) return false;
  if (appState.current() !== 'active') return true;
  const room = roomOfRoute(route);
  return !(
    type === 'app_build' ||
    (type === 'ai_reply' && isNotificationConversationVisible(conversationId)) ||
    (room && isNotificationConversationVisible(`room:${room}`))
  );
}

/** The page that a tap opens. Null if there is none, or if the notification is for another account. */
export function pushRoute(data: unknown, userId: string): string | null {
  const { ownerId, type, route } = readNotificationData(data);
  if ((ownerId && ownerId !== userId) || type === 'app_build') return null;
  if (!route?.startsWith('/') || route.startsWith('//')) return null;
  return route === '/today' ? '/today-tasks' : routeFromOutside(route);
}

export const pushResponseId = ({ id, actionId }: NotificationTap) => `${id}:${actionId}`;
