import { oneLine } from '@/lib/oneLine';
import { audienceOf } from '../chats/access';
import { textOfContent } from '../chats/messages';
import type { Conversation } from '../chats/state';
import type { Service } from '../core/service';

const TITLE_LENGTH = 40;

/** Cards, and the syntax of quotes, headings, lists, links, tables and code. */
const UNREAD = new RegExp(
  [
    /<(qel\w+)[^>]*>[\s\S]*?<\/\1>/,
    /^[ \t>]*(?:```\w*|\|?(?:[ \t]*:?-+:?[ \t]*\|)+[ \t:-]*)$/,
    /^(?=[ \t>#+-])(?:[ \t]*>)*[ \t]*(?:(?:#{1,6}|[-+]) )?/,
    /\|(?<=^[ \t>]*\|.*)/,
    /!?\[(?=[^\][\n]*\]\()|\](?=\()(?<=\[[^\][\n]*\])/,
    /~~|[*`]/,
  ]
    .map(({ source }) => source)
    .join('|'),
  'gm',
);

export const titleWords = (text: string): string => oneLine(text.replace(UNREAD, ''));

/** Names an untitled chat after the first words of its first message. Returns the new title. */
export function nameConversation({ feed, changed }: Service, conversation: Conversation): string | null {
  const first = conversation.messages.find((one) => one.is_user);
  if (conversation.kind !== 'chat' || conversation.title || !first) return null;
  // Incognito chats stay untitled: titles also appear in the credit history and with files.
  if (conversation.incognitoAliveAt !== undefined) return null;
  const words = titleWords(textOfContent(first.content));
  const title = words.length > TITLE_LENGTH ? `${words.slice(0, TITLE_LENGTH).trim()}…` : words;
  if (!title) return null;
  conversation.title = title;
  changed();
  feed.send(audienceOf(conversation), {
    type: 'conversation_title',
    conversation_id: conversation.id,
    title,
    manual: false,
  });
  return title;
}
