import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { isTempChat } from '@/chat/state/conversationKind';
import { threadIn } from '@/conversations/threads/threadIn';
import type { ThreadItem, ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { oneLine } from '@/lib/oneLine';

const LONGEST_PREVIEW = 140;

function withThread(page: ThreadsPage, id: string, thread: ThreadItem): ThreadsPage {
  const known = threadIn(page, id);
  if (known) {
    const threads = page.threads.map((one) => (one === known ? thread : one));
    return { ...page, threads };
  }
  // The account's main chat stays on top.
  const index = page.threads[0] && page.threads[0].kind !== 'chat' ? 1 : 0;
  return { ...page, threads: [...page.threads.slice(0, index), thread, ...page.threads.slice(index)] };
}

/** Shows a sent message in the list of chats, which gets a row for a new chat. */
export function showInThreads(chat: OpenChat, text: string, at: string) {
  if (!isTempChat(chat) || isIncognito(chat)) return;
  const id = chat.conversationId.get();
  const preview = oneLine(text).slice(0, LONGEST_PREVIEW);
  queryClient.setQueryData(threadsQuery.queryKey, (page: ThreadsPage | undefined) => {
    if (!page) return page;
    const known = threadIn(page, id);
    const entry = known ?? {
      kind: 'chat',
      id,
      title: chat.tempTitle.get(),
      unread: 0,
      pinned: false,
      temp: true,
    };
    return withThread(page, id, { ...entry, last_at: at, last_msg: preview || known?.last_msg });
  });
}
