import type { Account } from '../account/state';
import { personRecord } from '../chats/people';
import type { Conversation, Message } from '../chats/state';
import { type Fields, refuse, textOf } from '../core/http';
import type { State } from '../families';

/** Text and attachments, as a turn or a steered message brings them. */
function contentOf({ message, message_content: blocks }: Fields): Message['content'] {
  let list: unknown = blocks;
  if (typeof blocks === 'string' && blocks) {
    try {
      list = JSON.parse(blocks);
    } catch {
      return refuse(400, 'The attachments are not JSON');
    }
  }
  if (!Array.isArray(list) || list.length === 0) return textOf(message);
  const text = textOf(message);
  return text.trim() && !list.includes(text) ? [text, ...list] : list;
}

/** A message of a user as it is saved. Its id is the one that the sender's app gave it. */
export function incomingMessage(
  state: State,
  account: Account,
  conversation: Conversation,
  body: Fields,
): Pick<Message, 'id' | 'content' | 'metadata' | 'additional_kwargs'> {
  const content = contentOf(body);
  const id = textOf(body.client_msg_id) || refuse(400, 'A client message id is missing');
  if (typeof content === 'string' && !content.trim()) refuse(400, 'The message is empty');
  const scenario = body.scenario_intent;
  return {
    id,
    content,
    metadata: conversation.members.length
      ? { sender: { kind: 'user', ...personRecord(state, account.id) } }
      : {},
    additional_kwargs: scenario === 'image' || scenario === 'video' ? { scenario } : {},
  };
}
