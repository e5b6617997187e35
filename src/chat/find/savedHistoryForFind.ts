import { queryClient } from '@/cache/queryClient';
import { ownsHistory, readStoredHistory, showHistory } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { searchedText } from '@/chat/transcript/shownLine';
import { cachedMessages } from '@/conversations/messages/messagesQuery';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { nextFrame } from '@/lib/nextFrame';

const SLICE_MS = 10;

export async function showWholeHistory(chat: OpenChat): Promise<void> {
  if (isNewChat(chat)) return;
  const isCurrent = ownsHistory(chat);
  await readStoredHistory(chat, isCurrent);
  const messages = cachedMessages(queryClient, chat.conversationId.get()) ?? [];
  let began = Date.now();
  for (const message of [...messages].reverse()) {
    searchedText(fromHistory(message));
    if (Date.now() - began < SLICE_MS) continue;
    await new Promise<void>((resolve) => void nextFrame(resolve));
    if (!isCurrent() || !chat.find.get().isOpen) return;
    began = Date.now();
  }
  const held = cachedMessages(queryClient, chat.conversationId.get())?.length ?? 0;
  if (isCurrent() && chat.find.get().isOpen && held > chat.older.window) showHistory(chat, held);
}
