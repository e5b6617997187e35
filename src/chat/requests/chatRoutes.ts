import { router } from 'expo-router';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { sharedDraft } from '@/composer/drafts/composerDrafts';
import { setCachedMessages } from '@/conversations/messages/messagesQuery';
import { asHref, openAppSection, type RouteParams, wouldLosePage } from '@/navigation/openRoutes';

/** A chat that is kept once something was said in it. The draft key tells two of them apart. */
export function newTemporaryChatRoute(draftKey = newDraftKey()) {
  return {
    pathname: '/chat/[id]',
    params: {
      id: 'new',
      temp: '1',
      draftKey,
      focus: '1',
      // Emptied, or the assistant tab would keep those of the chat before.
      project: '',
      createMention: '',
      createSkill: '',
      sendModel: '',
      sendEffort: '',
    },
  } as const;
}

const newDraftKey = () => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 9)}`;

/** For what other apps hand over: a message of its own. The key of its chat is the name under which it waits. */
export const newSharedChatRoute = () => newTemporaryChatRoute(sharedDraft(newDraftKey()));

export const openTemporaryChat = ({ params }: { params: RouteParams }) =>
  openAppSection({ pathname: '/(tabs)/assistant', params });

/** The chat gets more to begin with than a route of its own: a project, or a request. */
export const openNewChatWith = (params: RouteParams) =>
  openTemporaryChat({ params: { ...newTemporaryChatRoute().params, ...params } });

/** For a question about the page on screen: the way back leads there. */
export function openNewChatAbout(params: RouteParams) {
  if (!wouldLosePage()) return openNewChatWith(params);
  const { pathname, params: usual } = newTemporaryChatRoute();
  router.push(asHref({ pathname, params: { ...usual, ...params } }));
}

export const openNewChat = () => openNewChatWith({});

/** In place of a chat that is gone: the way back must not lead there. */
export const openNewChatInstead = () =>
  router.replace(asHref({ pathname: '/(tabs)/assistant', params: { ...newTemporaryChatRoute().params } }));

/** An existing chat, as itself: nothing that the route asked of the one before holds for it. */
export const openChatById = (id: string, focusMsg = '') =>
  openAppSection({
    pathname: '/(tabs)/assistant',
    params: { id, temp: '', draftKey: '', project: '', focusRun: '', focusMsg },
  });

/** Shows a chat as a sheet over the current screen. */
export function openExistingContextChatSheet(conversationId: string, params: RouteParams = {}) {
  const id = conversationId.trim();
  if (!id) throw new Error('conversation unavailable');
  router.push(asHref({ pathname: '/context-chat/[id]', params: { id, temp: '1', context: '1', ...params } }));
}

/** The same with a new chat. Gives its id. */
export async function openTemporaryChatSheet(params: RouteParams = {}): Promise<string> {
  const { id } = await api.createConversation('');
  // It is empty. A request that waited for that answer would be lost with a chat that is left at once.
  setCachedMessages(queryClient, id, []);
  openExistingContextChatSheet(id, params);
  return id;
}

/** The same with the one chat that belongs to a file, a page or a routine's run. */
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
