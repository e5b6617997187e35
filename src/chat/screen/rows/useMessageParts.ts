/*
 * Splits a message into its quote and its body. For a message of somebody else it also finds the
 * quoted row and lets the quote stand above the bubble only with a passage that this row holds. If
 * there is none, the quote goes back into the body as words of the sender.
 */
import { useMemo } from 'react';
import type { Person } from '@/api/records/people';
import type { OpenChat } from '@/chat/openChat';
import { rowOfTarget } from '@/chat/scrolling/focusTarget';
import { otherWriter } from '@/chat/state/isOwnMessage';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { type ReplyQuote, splitReplyMsg } from '@/render/markup/messageMarkup';
import { asOwnWords, splitOthersMessage } from '@/render/markup/othersMessage';
import { quotedFrom } from './othersQuote';

type MessageParts = {
  /** Above the bubble. */
  quote: ReplyQuote | null;
  body: string;
  /** Who wrote what is quoted; only above the words of others, and null for replies. */
  quoted?: Person | null;
};

/** A message and the passage that it answers. `sender` is who else wrote it. */
export function useMessageParts(chat: OpenChat, row: ChatRow, sender: Person | undefined): MessageParts {
  const { text = '', importedHistory: isImported = false } = row;
  const isOthers = sender !== undefined;
  // Keeps the same quote object between renders, which the second memo depends on.
  const parts = useMemo(() => {
    if (isImported) return { quote: null, body: text };
    return isOthers ? splitOthersMessage(text) : splitReplyMsg(text);
  }, [text, isImported, isOthers]);
  const { quote, body } = parts;
  // Stays undefined for one's own messages, so that changes of the rows don't concern them.
  const messageId = isOthers ? quote?.mid : undefined;
  const source = chat.chatRows.use((rows) => (messageId ? rowOfTarget(rows, { messageId }) : undefined));
  return useMemo(() => {
    if (!sender || !quote) return { quote, body };
    const self = { user_id: chat.user.id, name: chat.user.name };
    // A user row without a known author or other writer is one's own; a reply has no writer.
    const writer = source?.role === 'user' ? (source.author ?? otherWriter(chat, source) ?? self) : null;
    const passage = source && quotedFrom(source, quote, { writer, sender });
    // Also the case while the quoted row isn't among the loaded rows.
    if (!passage) return { quote: null, body: asOwnWords({ quote, body }) };
    return { quote: { ...quote, text: passage }, body, quoted: writer };
  }, [chat, sender, quote, body, source]);
}
