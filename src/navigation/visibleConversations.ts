import { session } from '@/api/session/session';
import { appState } from '@/platform/system/appState';

type OpenView = { ownerId: string; conversationId: string };

/** Chats and rooms on screen, by view id. Rooms have ids like "room:12". */
const openViews = new Map<string, OpenView>();

/** Notes that a view shows a conversation, or no longer does. */
export function setNotificationView(view: string, ownerId: string, conversationId: string, visible: boolean) {
  if (visible && ownerId === session.getUserId()) openViews.set(view, { ownerId, conversationId });
  else openViews.delete(view);
}

/** Whether a notification isn't needed, because the user sees the conversation. */
export function isNotificationConversationVisible(conversationId: string | null | undefined): boolean {
  const userId = session.getUserId();
  for (const [view, { ownerId }] of openViews) if (ownerId !== userId) openViews.delete(view);
  if (!conversationId || appState.current() !== 'active') return false;
  return [...openViews.values()].some((view) => view.conversationId === conversationId);
}
