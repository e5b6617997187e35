import { audienceOf } from '../chats/access';
import { textOfContent } from '../chats/messages';
import type { Service } from '../core/service';
import type { Turn } from './turn';

const TITLE_LENGTH = 40;

/** Gives a chat that has no title yet the first words of its first message. */
export function nameConversation({ feed, changed }: Service, turn: Turn) {
  const { conversation } = turn;
  const first = conversation.messages.find((one) => one.is_user);
  if (conversation.kind !== 'chat' || conversation.title || !first) return;
  const words = textOfContent(first.content).replace(/\s+/g, ' ').trim();
  const title = words.length > TITLE_LENGTH ? `${words.slice(0, TITLE_LENGTH).trim()}…` : words;
  if (!title) return;
  conversation.title = title;
  changed();
  turn.emit({ type: 'title', content: title });
  feed.send(audienceOf(conversation), {
    type: 'conversation_title',
    conversation_id: conversation.id,
    title,
    manual: false,
  });
}
