import type { Service } from '../core/service';
import type { State } from '../features';
import { isWatched } from '../push/state';
import type { Conversation, Message } from './state';

/** Counts a new reply as unread for everybody who doesn't have the chat open. */
export function markUnread(state: State, conversation: Conversation, message: Message) {
  const watches = (accountId: string) =>
    state.push.views.some(
      (one) => one.accountId === accountId && one.conversationId === conversation.id && isWatched(one),
    );
  if (!watches(conversation.ownerId)) {
    conversation.unread += 1;
    conversation.firstUnread ??= message.id;
  }
  for (const member of conversation.members) if (!watches(member.accountId)) member.unread += 1;
}

export function markRead({ feed }: Service, conversation: Conversation, accountId: string) {
  const reader = conversation.members.find((one) => one.accountId === accountId) ?? conversation;
  if (!reader.unread) return;
  reader.unread = 0;
  if (reader === conversation) conversation.firstUnread = null;
  feed.send([accountId], { type: 'threads_changed' });
}
