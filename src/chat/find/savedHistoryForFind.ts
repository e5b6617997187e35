import type { HistoryMessage } from '@/cache/messages/historyPages';
import { queryClient } from '@/cache/queryClient';
import { createHistoryCheck, readStoredHistory, showHistory } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { searchedText } from '@/chat/transcript/searchedText';
import { cachedMessages } from '@/conversations/messages/messagesQuery';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { nextFrame } from '@/lib/nextFrame';

/** After this long, the preparation lets the app draw a frame. */
const SLICE_MS = 10;

/** Fills the cache of `searchedText` in slices, because doing it all in the first search would block the app. */
async function prepareSearch(messages: readonly HistoryMessage[], isStillOpen: () => boolean): Promise<void> {
  let sliceStart = Date.now();
  for (const message of [...messages].reverse()) {
    searchedText(fromHistory(message));
    if (Date.now() - sliceStart < SLICE_MS) continue;
    await new Promise<void>((resolve) => void nextFrame(resolve));
    if (!isStillOpen()) return;
    sliceStart = Date.now();
  }
}

/** Shows all messages that are stored on the device, so that they can be searched without the server. */
export async function showWholeHistory(chat: OpenChat): Promise<void> {
  if (isNewChat(chat)) return;
  const isCurrent = createHistoryCheck(chat);
  const isStillOpen = () => isCurrent() && chat.find.get().isOpen;
  const savedMessages = () => cachedMessages(queryClient, chat.conversationId.get()) ?? [];
  await readStoredHistory(chat, isCurrent);
  await prepareSearch(savedMessages(), isStillOpen);
  const count = savedMessages().length;
  if (isStillOpen() && count > chat.older.shownCount) showHistory(chat, count);
}
