import { oneLine } from '@/lib/oneLine';
import { audienceOf } from '../chats/access';
import { textOfContent } from '../chats/messages';
import type { Conversation } from '../chats/state';
import type { Service } from '../core/service';

const TITLE_LENGTH = 40;

/** Cards, and the marks of quotes, headings, lists, links, tables and code. */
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

/** What somebody typed or put in, without its marks. */
export const titleWords = (text: string): string => oneLine(text.replace(UNREAD, ''));

/** Gives a chat that has no title yet the first words of its first message. Gives back the new title. */
export function nameConversation({ feed, changed }: Service, conversation: Conversation): string | null {
  const first = conversation.messages.find((one) => one.is_user);
  if (conversation.kind !== 'chat' || conversation.title || !first) return null;
  // Its title would outlive it: the account's history of credits names the chats, and files say whence they come.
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
