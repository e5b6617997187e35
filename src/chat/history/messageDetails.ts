import { api } from '@/api/api';
import type { HistoryMessage } from '@/cache/messages/historyPages';
import { withFetchedDetails } from '@/cache/messages/seenDetails';
import { queryClient } from '@/cache/queryClient';
import { retryUntilAnswered } from '@/cache/queryRetries';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import { changeRow } from '@/chat/state/rowChanges';
import { cachedMessages, setCachedMessages } from '@/conversations/messages/messagesQuery';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { memoize } from '@/lib/memoize';

/** The server may not have the details: they are requested again only after this time. */
const ASK_AGAIN_MS = 15_000;

const timesAsked = memoize((_: OpenChat) => new Map<string, number>());

function setLoading(chat: OpenChat, id: string, loading: boolean) {
  const ids = new Set(chat.detailsLoading.get());
  if (loading) ids.add(id);
  else ids.delete(id);
  chat.detailsLoading.set(ids);
}

function changeMessage(chat: OpenChat, id: string, change: (message: HistoryMessage) => HistoryMessage) {
  const conversationId = chat.conversationId.get();
  const held = () => cachedMessages(queryClient, conversationId) ?? [];
  const isMeant = (message: HistoryMessage) => String(message.id) === id;
  setCachedMessages(
    queryClient,
    conversationId,
    held().map((message) => (isMeant(message) ? change(message) : message)),
  );
  const changed = held().find(isMeant);
  if (changed) changeRow(chat, id, () => fromHistory(changed));
}

export const mayAskForDetails = (chat: OpenChat, id: string): boolean =>
  !chat.detailsLoading.get().has(id) && Date.now() - (timesAsked(chat).get(id) ?? 0) >= ASK_AGAIN_MS;

/** Loads what the history leaves out of a reply: long step results and the whole thinking. */
export async function loadMessageDetails(chat: OpenChat, id: string) {
  if (!mayAskForDetails(chat, id)) return;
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
      timesAsked(chat).set(id, Date.now());
      setLoading(chat, id, false);
    }
  }
}
