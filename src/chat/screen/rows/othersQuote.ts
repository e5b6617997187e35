import type { Person } from '@/api/records/people';
import { rowOfTarget } from '@/chat/scrolling/focusTarget';
import type { Rows } from '@/chat/state/rowChanges';
import { inSearchForm, shownLine } from '@/chat/transcript/shownLine';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { assistantName } from '@/i18n/productNames';
import { isUuid } from '@/lib/isUuid';
import { quotePrefix, type ReplyQuote, splitReplyMsg } from '@/render/markup/messageMarkup';

/** Ids of the server, and those that apps make: no words fit into them. */
const isId = (mid: string) => isUuid(mid) || /^(?:[a-z]{1,3}-)?[\d-]*(?::assistant)?$/.test(mid);

/** The quote in front of a message, if it says nothing beside what is read of it. */
function plainQuote(message: string): ReplyQuote | null {
  const { quote } = splitReplyMsg(message);
  return quote && isId(quote.mid) && message.startsWith(quotePrefix(quote)) ? quote : null;
}

/** In any language. */
const ASSISTANT = [assistantName('en'), assistantName('zh-CN')];

/** Who quotes their own words is called so, in one of our languages. */
const ME = ['Me', '我', 'Eu', 'Yo', 'Tôi', 'Saya', '自分', '나'];

/** The message that another one quotes: only if this chat holds it, with these words, and its writer is called so. */
export function heldQuote(
  rows: Rows,
  message: string,
  { writerOf, sender }: { writerOf: (row: ChatRow) => Person; sender: Person },
): ChatRow | undefined {
  const quote = plainQuote(message);
  const quoted = quote?.text ? rowOfTarget(rows, { messageId: quote.mid }) : undefined;
  if (!quote || !quoted) return undefined;
  const namesOf = ({ user_id, name }: Person) => [name, ...(user_id === sender.user_id ? ME : [])];
  const names =
    quoted.role === 'user' ? namesOf(writerOf(quoted)) : [quoted.metadata?.sender?.name, ...ASSISTANT];
  const isSaid = inSearchForm(shownLine(quoted)).includes(inSearchForm(quote.text));
  return names.includes(quote.name) && isSaid ? quoted : undefined;
}

/**
 * Somebody else's message, who could put any words into its quote. What nobody said here is their own, and stands in
 * their bubble.
 */
export function splitOthersMessage(
  message: string,
  isHeld: boolean,
): { quote: ReplyQuote | null; body: string } {
  const quote = plainQuote(message);
  if (!quote) return { quote, body: message };
  const { body } = splitReplyMsg(message);
  if (isHeld) return { quote, body };
  return { quote: null, body: `“${[quote.name, quote.text].filter(Boolean).join(': ')}”\n${body}` };
}
