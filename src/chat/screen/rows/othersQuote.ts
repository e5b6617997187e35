import type { Person } from '@/api/records/people';
import { inSearchForm, shownLine } from '@/chat/transcript/shownLine';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { assistantName } from '@/i18n/productNames';
import { passageOf } from '@/lib/passageOf';
import type { ReplyQuote } from '@/render/markup/messageMarkup';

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
