import { router } from 'expo-router';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { setCachedMessages } from '@/conversations/messages/messagesQuery';
import {
  asHref,
  openAppSection,
  pushPage,
  type RouteParams,
  wouldRemoveCurrentPage,
} from '@/navigation/openRoutes';

/** A chat that is deleted if nothing is said in it. The draft key distinguishes two new chats. */
export function newTemporaryChatRoute(draftKey = newDraftKey()) {
  return {
    pathname: '/chat/[id]',
    params: {
      id: 'new',
      temp: '1',
      draftKey,
      focus: '1',
      // Cleared, because the assistant tab would keep the parameters of the last chat.
      project: '',
      createMention: '',
      createSkill: '',
      sendModel: '',
      sendEffort: '',
      focusMsg: '',
      focusRun: '',
    },
  } as const;
}

const newDraftKey = () => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 9)}`;

/** Opens a route that `newTemporaryChatRoute` has returned. */
export const openTemporaryChat = ({ params }: { params: RouteParams }) =>
  openAppSection({ pathname: '/(tabs)/assistant', params });

export const openNewChatWith = (params: RouteParams) =>
  openTemporaryChat({ params: { ...newTemporaryChatRoute().params, ...params } });

/** In browsers, opens above a page that would otherwise vanish from the history. */
export function openNewChatAbout(params: RouteParams) {
  if (!wouldRemoveCurrentPage()) return openNewChatWith(params);
  const { pathname, params: defaults } = newTemporaryChatRoute();
  pushPage({ pathname, params: { ...defaults, ...params } });
}

export const openNewChat = () => openNewChatWith({});

/** Replaces a chat that is gone. The keyboard stays closed, because the user didn't ask for a new chat. */
export const openNewChatInstead = (draftKey: string) =>
  router.replace(
    asHref({
      pathname: '/(tabs)/assistant',
      params: { ...newTemporaryChatRoute(draftKey).params, focus: '' },
    }),
  );

/** `temp` is empty, because the server tells what kind of chat an existing one is. */
export const openChatById = (id: string, focusMsg = '') =>
  openAppSection({
    pathname: '/(tabs)/assistant',
    params: { id, temp: '', draftKey: '', project: '', focusRun: '', focusMsg },
  });

export function openExistingContextChatSheet(conversationId: string, params: RouteParams = {}) {
  const id = conversationId.trim();
  if (!id) throw new Error('conversation unavailable');
  pushPage({ pathname: '/context-chat/[id]', params: { id, temp: '1', context: '1', ...params } });
}

export async function openTemporaryChatSheet(params: RouteParams = {}): Promise<string> {
  const { id } = await api.createConversation('');
  // The new chat is known to be empty. If it had to load its messages first, a request would wait, and be
  // lost if the user closed the chat at once.
  setCachedMessages(queryClient, id, []);
  openExistingContextChatSheet(id, params);
  return id;
}

/** Opens the chat that belongs to a file, a page or a routine's run as a sheet, and returns its id. */
export async function openPersistentContextChatSheet(
  kind: string,
  resourceId: string | null,
  title: string | null,
  params: RouteParams = {},
): Promise<string> {
  const { id } = await api.contextConversation(kind, resourceId, title);
  openExistingContextChatSheet(id, params);
  return id;
}
