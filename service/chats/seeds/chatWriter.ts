/*
 * Creates a conversation in the given state and returns functions that append messages to it. They
 * share a clock, which moves forward with each message, and the id of the last question, to which
 * replies are tied. Calls must therefore come in the order of the conversation. The functions do
 * not use `this`, so they can be taken out of the object.
 */
import { randomUUID } from 'node:crypto';
import { MINUTE, serverTime } from '../../core/time';
import { addMessage } from '../messages';
import { newConversation } from '../newConversation';
import type { ChatsState, Conversation, Message } from '../state';

export function chatWriter(
  chats: ChatsState,
  given: Pick<Conversation, 'ownerId'> & Partial<Conversation>,
  startedAt: number,
) {
  // The times come after `given`, so they follow `startedAt` even if `given` has its own.
  const conversation = newConversation({
    ...given,
    createdAt: serverTime(startedAt),
    lastAt: serverTime(startedAt),
  });
  chats.conversations.push(conversation);
  let at = startedAt;
  let root = '';

  const write = (message: Pick<Message, 'is_user' | 'content'> & Partial<Message>) =>
    addMessage(chats, conversation, { timestamp: serverTime(at), ...message });

  return {
    conversation,
    wait(ms: number) {
      at += ms;
    },
    asks(content: Message['content'], given: Partial<Message> = {}) {
      at += MINUTE;
      const message = write({ is_user: true, content, ...given });
      root = message.id;
      return message;
    },
    replies(content: string, given: Partial<Message> = {}) {
      // The same twelve seconds as `turn_duration` below.
      at += 12_000;
      // Before the first question `root` is empty and adds no field. Metadata given by the caller
      // comes later and can replace the root, for example with an empty one.
      return write({
        is_user: false,
        content,
        ...given,
        metadata: { ...(root && { turn_root_client_message_id: root }), ...given.metadata },
        additional_kwargs: { turn_duration: 12, ...given.additional_kwargs },
      });
    },
  };
}

export type ChatWriter = ReturnType<typeof chatWriter>;

/** Creates a chat begun `ago` milliseconds ago, owned by Anna by default. */
export type StartChat = (id: string, title: string, ago: number, given?: Partial<Conversation>) => ChatWriter;

export const stepId = () => `call_${randomUUID().slice(0, 8)}`;
