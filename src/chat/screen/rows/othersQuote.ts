import type { Person } from '@/api/records/people';
import { inSearchForm, shownLine } from '@/chat/transcript/shownLine';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { assistantName } from '@/i18n/productNames';
import { isUuid } from '@/lib/isUuid';
import { passageOf } from '@/lib/passageOf';
import { quotePrefix, type ReplyQuote, splitReplyMsg } from '@/render/markup/messageMarkup';

type Parts = { quote: ReplyQuote | null; body: string };

/** Ids of the server, and those that apps make: no words fit into them. */
const isId = (mid: string) => isUuid(mid) || /^(?:[a-z]{1,3}-)?[\d-]*(?::assistant)?$/.test(mid);

/** Somebody else's message. Its quote is taken off when it says nothing beside what is read of it. */
export function splitOthersMessage(message: string): Parts {
  const { quote, body } = splitReplyMsg(message);
  const isPlain = quote && isId(quote.mid) && message.startsWith(quotePrefix(quote));
  return isPlain ? { quote, body } : { quote: null, body: message };
}

/** In any language. */
const ASSISTANT = [assistantName('en'), assistantName('zh-CN')];
/** Who quotes their own words is called so, in one of our languages. */
const ME = ['Me', '我', 'Eu', 'Yo', 'Tôi', 'Saya', '自分', '나'];

/** What the sender of a message quotes from another one; null when that doesn't hold it. A reply has no writer. */
export function quotedFrom(
  quoted: ChatRow,
  { name, text }: ReplyQuote,
  { writer, sender }: { writer: Person | null; sender: Person },
): string | null {
  const ofReply = [quoted.metadata?.sender?.name, ...ASSISTANT];
  const names = writer ? [writer.name, ...(writer.user_id === sender.user_id ? ME : [])] : ofReply;
  return names.includes(name) ? passageOf(shownLine(quoted), text, inSearchForm) : null;
}

/** What nobody said here is the sender's own, who could put any words into a quote: it stands in their bubble. */
export const asOwnWords = ({ quote, body }: Parts): string =>
  quote ? `“${[quote.name, quote.text].filter(Boolean).join(': ')}”\n${body}` : body;
