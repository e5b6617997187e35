/*
 * Creates, finds, changes and deletes chats on the server. Changes of title, pin and project go
 * through `retryOnce`, since setting the same value twice has the same result; creating a chat
 * doesn't, because a repeated request could make a second one. Both deletions first check whether
 * an update is reloading the app. Most failures reach the caller, but `getConversation` and
 * `noteIncognitoAlive` can turn them into results.
 */
import { type Conversation, normalizeConversation } from '@/api/records/conversation';
import { isNotFound } from '@/api/request/apiError';
import { path, withQuery } from '@/api/request/callPaths';
import { get, post, put, remove } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { anything, id, list, nameText, orNull, otherwise, record, text } from '@/lib/readers';
import { updateReloading } from '@/update/carry-over/reloadFlags';

const createdConversation = record({ id }, { title: nameText });

export const conversationCalls = {
  mainConversation: () => get('/conversations/main', createdConversation),
  createConversation: (title?: string | null, projectId?: string | null, incognito = false) =>
    post(
      '/conversations',
      { title, project_id: projectId || undefined, incognito: incognito || undefined },
      createdConversation,
    ),
  /** Returns the chat that belongs to a file, a page or a routine's run. The first call creates it. */
  contextConversation: (kind: string, resourceId?: string | null, title?: string | null) =>
    post(
      '/conversations/context',
      { kind, resource_id: resourceId || null, title: title || null },
      createdConversation,
    ),
  // By default null can mean a failed request as well as an answer without a chat. Callers that
  // must tell the two apart, for example before they drop a local copy, need `throwOnError`.
  async getConversation(conversationId: string, { throwOnError = false } = {}): Promise<Conversation | null> {
    try {
      // The `await` is needed: a promise returned directly would reject outside this `try`.
      return await get(path`/conversations/${conversationId}`, orNull(normalizeConversation));
    } catch (error) {
      if (throwOnError) throw error;
      return null;
    }
  },
  retiredAssistantConversation: (assistantId: string) =>
    get(path`/retired-assistants/${assistantId}`, record({}, { conversation_id: id, title: text })),
  searchConversations: async (words: string, limit = 50, conversationId = '') => {
    const query = words.trim();
    // A search for blanks only is answered here, without a request.
    if (!query) return [];
    const address = withQuery('/conversations/search', {
      query,
      limit,
      conversation_id: conversationId || undefined,
    });
    return get(address, otherwise(list(normalizeConversation), []));
  },
  renameConversation: (conversationId: string, title: string) =>
    retryOnce(() => put(path`/conversations/${conversationId}`, { title }, anything)),
  pinConversation: (conversationId: string, pinned: boolean) =>
    retryOnce(() => put(path`/conversations/${conversationId}/pin`, { is_pinned: pinned }, anything)),
  // A null project is sent as null and not left out, so it reaches the server as a value.
  setConversationProject: (conversationId: string, projectId: string | null) =>
    retryOnce(() => put(path`/conversations/${conversationId}/project`, { project_id: projectId }, anything)),
  /**
   * Screens delete empty and incognito chats when they unmount. While an update reloads the app, the chats must
   * stay: the same ones are opened again.
   */
  deleteConversation: async (conversationId: string) =>
    updateReloading() ? null : remove(path`/conversations/${conversationId}`, anything),
  // `only_empty` leaves the decision to the server, whereas `deleteConversation` sends no such
  // condition.
  deleteUnusedConversation: async (conversationId: string) =>
    updateReloading()
      ? null
      : remove(withQuery(path`/conversations/${conversationId}`, { only_empty: true }), anything),
  /** The server deletes an incognito chat unless a device keeps calling this. */
  async noteIncognitoAlive(conversationId: string): Promise<'ok' | 'gone' | 'error'> {
    try {
      await post(path`/conversations/${conversationId}/alive`, undefined, anything);
      return 'ok';
    } catch (error) {
      // Only "not found" proves that the chat is gone. Time-outs and lost connections give
      // "error", so that being offline doesn't look like a deleted chat.
      return isNotFound(error) ? 'gone' : 'error';
    }
  },
};
