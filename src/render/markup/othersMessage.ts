import { isUuid } from '@/lib/isUuid';
import { quotePrefix, type ReplyQuote, splitReplyMsg } from './messageMarkup';

type Parts = { quote: ReplyQuote | null; body: string };

/** Ids of the server, and those that apps make: no words fit into them. */
const isId = (mid: string) => isUuid(mid) || /^(?:[a-z]{1,3}-)?[\d-]*(?::assistant)?$/.test(mid);

/** Somebody else's message. Its quote is taken off when it says nothing beside what is read of it. */
export function splitOthersMessage(message: string): Parts {
  const { quote, body } = splitReplyMsg(message);
  const isPlain = quote && isId(quote.mid) && message.startsWith(quotePrefix(quote));
  return isPlain ? { quote, body } : { quote: null, body: message };
}

/** What nobody said here is the sender's own, who could put any words into a quote: it stands in their bubble. */
export const asOwnWords = ({ quote, body }: Parts): string =>
  quote ? `“${[quote.name, quote.text].filter(Boolean).join(': ')}”\n${body}` : body;
