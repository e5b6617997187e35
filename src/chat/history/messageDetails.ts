import { api } from '@/api/api';
import type { HistoryMessage } from '@/cache/messages/historyPages';
import { withFetchedDetails } from '@/cache/messages/seenDetails';
import { queryClient } from '@/cache/queryClient';
import { retryUntilAnswered } from '@/cache/queryRetries';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import { perChat } from '@/chat/state/perChat';
import { changeRow } from '@/chat/state/rowChanges';
import { cachedMessages, setCachedMessages } from '@/conversations/messages/messagesQuery';
import { fromHistory } from '@/conversations/transcript/historyRows';

/** The server may not have the details: they are requested again only after this time. */
const RETRY_AFTER_MS = 15_000;

const lastRequestedAt = perChat(() => new Map<string, number>());

function setLoading(chat: OpenChat, id: string, loading: boolean) {
  const ids = new Set(chat.detailsLoading.get());
  if (loading) ids.add(id);
  else ids.delete(id);
  chat.detailsLoading.set(ids);
}

function changeMessage(chat: OpenChat, id: string, change: (message: HistoryMessage) => HistoryMessage) {
  const conversationId = chat.conversationId.get();
  const cached = () => cachedMessages(queryClient, conversationId) ?? [];
  const hasId = (message: HistoryMessage) => String(message.id) === id;
  setCachedMessages(
    queryClient,
    conversationId,
    cached().map((message) => (hasId(message) ? change(message) : message)),
  );
  const changed = cached().find(hasId);
  if (changed) changeRow(chat, id, () => fromHistory(changed));
}

export const mayRequestDetails = (chat: OpenChat, id: string): boolean =>
  !chat.detailsLoading.get().has(id) && Date.now() - (lastRequestedAt(chat).get(id) ?? 0) >= RETRY_AFTER_MS;

/** Loads what the history leaves out of a reply: long step results and the whole thinking. */
export async function loadMessageDetails(chat: OpenChat, id: string) {
  if (!mayRequestDetails(chat, id)) return;
  const isShown = stillShown(chat);
  setLoading(chat, id, true);
  try {
    const conversationId = chat.conversationId.get();
    const { tool_results: steps, thinking_summary: thoughts } = await retryUntilAnswered(
      () => api.getMessageDetails(conversationId, id),
      isShown,
    );
    if (isShown()) changeMessage(chat, id, (message) => withFetchedDetails(message, { steps, thoughts }));
  } catch {
    // The steps show that something is missing, and opening them tries again.
  } finally {
    if (isShown()) {
      lastRequestedAt(chat).set(id, Date.now());
      setLoading(chat, id, false);
    }
  }
}
