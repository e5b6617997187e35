import { api } from '@/api/api';
import type { Conversation } from '@/api/records/conversation';
import { retryUntilAnswered } from '@/cache/queryRetries';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import type { Rows } from '@/chat/state/rowChanges';
import { memoize } from '@/lib/memoize';

const MAX_HITS = 100;
export const TYPING_PAUSE_MS = 260;

const idsOf = memoize((rows: Rows) => new Set(rows.flatMap(({ id, dbId }) => (dbId ? [id, dbId] : [id]))));

/** The returned function tells whether a hit of the server's search is missing in the loaded rows. */
export const isNotIn =
  (rows: Rows) =>
  ({ message_id: id }: Conversation): boolean =>
    id !== undefined && !idsOf(rows).has(id);

type ServerHits = {
  /** Newest first. */
  messages: readonly Conversation[];
  hasMore: boolean;
};

export const NO_HITS: ServerHits = { messages: [], hasMore: false };

export async function searchServer(
  chat: OpenChat,
  words: string,
  isWanted: () => boolean,
): Promise<ServerHits> {
  if (isNewChat(chat) || !words) return NO_HITS;
  const id = chat.conversationId.get();
  const search = () => api.searchConversations(words, MAX_HITS, id);
  const found = await retryUntilAnswered(search, isWanted).catch(() => []);
  return {
    messages: found.filter((hit) => hit.id === id && hit.message_id),
    hasMore: found.length >= MAX_HITS,
  };
}
