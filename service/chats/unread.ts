import type { State } from '../families';
import type { Conversation, Message } from './state';

/** Counts a new reply for everybody who doesn't have the chat open just now. */
export function markUnread(state: State, conversation: Conversation, message: Message) {
  const watches = (accountId: string) =>
    state.push.views.some((one) => one.accountId === accountId && one.conversationId === conversation.id);
  if (!watches(conversation.ownerId)) {
    conversation.unread += 1;
    conversation.firstUnread ??= message.id;
  }
  for (const member of conversation.members) if (!watches(member.accountId)) member.unread += 1;
}

export function markRead(conversation: Conversation, accountId: string) {
  const member = conversation.members.find((one) => one.accountId === accountId);
  if (member) member.unread = 0;
  else Object.assign(conversation, { unread: 0, firstUnread: null });
}
