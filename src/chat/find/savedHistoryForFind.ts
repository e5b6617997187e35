import { queryClient } from '@/cache/queryClient';
import { ownsHistory, readWholeHistory, showHistory } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { cachedMessages } from '@/conversations/messages/messagesQuery';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { nextFrame } from '@/lib/nextFrame';
import { smallText } from './findHits';

/** Messages turned into rows in one go: typing goes on between. */
const SLICE = 250;

/** So that every message at hand can be found, all of them become rows while the first words are typed. */
export async function showWholeHistory(chat: OpenChat): Promise<void> {
  if (isNewChat(chat)) return;
  const isCurrent = ownsHistory(chat);
  await readWholeHistory(chat, isCurrent);
  const messages = cachedMessages(queryClient, chat.conversationId.get()) ?? [];
  for (let end = messages.length; end > 0; end -= SLICE) {
    if (!isCurrent() || !chat.findOpen.get()) return;
    for (const message of messages.slice(Math.max(0, end - SLICE), end)) smallText(fromHistory(message));
    await new Promise<void>((resolve) => void nextFrame(resolve));
  }
  const held = cachedMessages(queryClient, chat.conversationId.get())?.length ?? 0;
  if (isCurrent() && chat.findOpen.get() && held > chat.historyWindow) showHistory(chat, held);
}
