import { randomUUID } from 'node:crypto';
import { isRecord } from '../core/http';
import { serverTime } from '../core/time';
import type { ChatsState, Conversation, Message } from './state';

const PREVIEW_LENGTH = 200;

/** The words of a message, without its pictures and files. */
export function textOfContent(content: unknown): string {
  if (typeof content === 'string') return content;
  if (Array.isArray(content)) return content.map(textOfContent).filter(Boolean).join('\n');
  return isRecord(content) && typeof content.text === 'string' ? content.text : '';
}

export function addMessage(
  chats: ChatsState,
  conversation: Conversation,
  given: Pick<Message, 'is_user' | 'content'> & Partial<Message>,
): Message {
  chats.storedMessages += 1;
  const message: Message = {
    id: randomUUID(),
    db_id: String(chats.storedMessages),
    timestamp: serverTime(),
    metadata: {},
    additional_kwargs: {},
    ...given,
  };
  conversation.messages.push(message);
  conversation.lastAt = message.timestamp;
  return message;
}

export function previewOf({ messages }: Conversation) {
  const last = messages.at(-1);
  return last ? textOfContent(last.content).slice(0, PREVIEW_LENGTH) : '';
}

/** Long details of steps stay here until somebody opens them. */
const DETAILS_LIMIT = 2000;

export const listedMessage = (message: Message) => ({
  ...message,
  type: message.is_user ? 'human' : 'ai',
  ...(message.tool_results && {
    tool_results: message.tool_results.map((step) => {
      if (JSON.stringify([step.input, step.output]).length <= DETAILS_LIMIT) return step;
      const { input: _input, output: _output, ...kept } = step;
      return { ...kept, detailsOmitted: true, detailsDeferred: true };
    }),
  }),
});
