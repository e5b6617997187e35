import { queryClient } from '@/cache/queryClient';
import { visibleTemporaryChatTitle } from '@/chat/handoff/chatTitles';
import type { OpenChat } from '@/chat/openChat';
import {
  CONVERSATION_TITLE_EVENT,
  noteConversationTitle,
  withThreadTitle,
} from '@/conversations/threads/conversationTitles';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';

/** The chat has a new title. Lists that were asked for before don't bring the old one back. */
export function applyChatTitle(chat: OpenChat, given: string) {
  const title = visibleTemporaryChatTitle(given);
  if (!title) return;
  const id = chat.conversationId.get();
  chat.tempTitle.set(title);
  noteConversationTitle(id, title);
  queryClient.setQueryData<ThreadsPage>(['threads'], (page) => withThreadTitle(page, id, title));
}

/** Another device, the sidebar or the server names the chat. */
export const followTitle = (chat: OpenChat) =>
  CONVERSATION_TITLE_EVENT.subscribe(({ conversationId, title, manual }) => {
    if (conversationId !== chat.conversationId.get()) return;
    if (manual) chat.tempTitle.set(visibleTemporaryChatTitle(title));
    else applyChatTitle(chat, title);
  });
