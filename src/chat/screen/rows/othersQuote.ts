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

/** Who quotes their own words is called "Me", in one of our languages. */
const LONGEST_ME = 4;

/** Whether the chat holds the message that another one quotes, with these words, and its writer is called so. */
export function isHeldQuote(
  rows: Rows,
  message: string,
  nameOf: (row: ChatRow) => string | null | undefined,
  writer?: string | null,
): boolean {
  const quote = plainQuote(message);
  const quoted = quote?.text ? rowOfTarget(rows, { messageId: quote.mid }) : undefined;
  if (!quote || !quoted) return false;
  const isTheirs = quoted.role === 'user';
  const names = isTheirs ? [nameOf(quoted)] : [quoted.metadata?.sender?.name, ...ASSISTANT];
  const isMe = isTheirs && nameOf(quoted) === writer && quote.name.length <= LONGEST_ME;
  return (
    (isMe || names.includes(quote.name)) && inSearchForm(shownLine(quoted)).includes(inSearchForm(quote.text))
  );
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
  const text = [quote.name, quote.text].filter(Boolean).join(': ');
  return isHeld ? { quote: { ...quote, text }, body } : { quote: null, body: `“${text}”\n${body}` };
}
