import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import { refuse } from '../core/http';
import { addMessage } from './messages';
import { newConversation } from './newConversation';
import type { ChatsState, Conversation } from './state';

/** A new chat that begins with the messages up to one of another chat. */
export function branchOf(
  chats: ChatsState,
  source: Conversation,
  account: Account,
  messageId: string,
): Conversation {
  const end = source.messages.findIndex((one) => one.id === messageId || one.db_id === messageId);
  if (end < 0) return refuse(404, 'Message not found');
  const branch = newConversation({
    ownerId: account.id,
    title: source.title,
    projectId: source.ownerId === account.id ? source.projectId : null,
    model: source.model,
    effort: source.effort,
  });
  const copied = source.messages.slice(0, end + 1);
  const lastReply = copied.findLast((one) => !one.is_user);
  for (const message of copied) {
    const { db_id: _stored, ...rest } = message;
    addMessage(chats, branch, {
      ...rest,
      id: randomUUID(),
      metadata: {
        ...message.metadata,
        ...(message === lastReply && {
          branched_from: { conversation_id: source.id, title: source.title },
        }),
      },
    });
  }
  return branch;
}
