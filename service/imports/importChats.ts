import { addMessage } from '../chats/messages';
import { newConversation } from '../chats/newConversation';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import type { ExportedChat } from './readExport';
import type { HistoryImport } from './state';

const A_CHAT_MS = 1000;

function importChat({ state }: Service, accountId: string, { title, at, messages }: ExportedChat) {
  const begun = at ?? messages[0]?.at ?? Date.now();
  const conversation = newConversation({
    ownerId: accountId,
    title,
    titledByHand: title !== '',
    createdAt: serverTime(begun),
    imported: true,
  });
  for (const { isUser, text, at: sentAt } of messages) {
    addMessage(state.chats, conversation, {
      is_user: isUser,
      content: text,
      additional_kwargs: { imported_history: true },
      timestamp: serverTime(sentAt ?? begun, state.chats.storedMessages),
    });
  }
  // Listed as new, however old its messages are.
  conversation.lastAt = serverTime();
  state.chats.conversations.push(conversation);
}

export function importChats(service: Service, job: HistoryImport, running: Set<string>) {
  if (running.has(job.id)) return;
  running.add(job.id);
  const { state, feed, changed } = service;
  const timer = setInterval(() => {
    const isWanted = state.imports.imports.includes(job);
    const chat = isWanted ? job.chats.shift() : undefined;
    if (chat) {
      const { accountId } = job;
      const isKnown = state.imports.known.some(
        (one) => one.accountId === accountId && one.chatId === chat.id,
      );
      if (chat.id && isKnown) job.skipped += 1;
      else {
        importChat(service, accountId, chat);
        state.imports.known.push({ accountId, chatId: chat.id });
        job.imported += 1;
      }
      changed();
    }
    if (chat && job.chats.length) return;
    clearInterval(timer);
    running.delete(job.id);
    feed.send([job.accountId], { type: 'history_imported' });
  }, A_CHAT_MS);
  timer.unref();
}
