/*
 * Records a user's message in three places: the chat's activity, its live transcript and the
 * cached history. `applyUserMessage` does this for a reported message, and `adoptStateUserMessage`
 * passes it the message found in a reply's state. Attachments are derived from the raw content and
 * go only into the live transcript.
 */
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { recordConversationUserMessage } from '@/conversations/activity/localSends';
import type { AccountFeed } from '@/conversations/feed/accountFeed';
import { cachedMessages, setCachedMessages } from '@/conversations/messages/messagesQuery';
import {
  type ReportedMessage,
  reportedMessage,
  withReportedMessage,
} from '@/conversations/messages/reportedMessages';
import { cacheLiveUserMessage, cachePersistedMessages } from '@/conversations/transcript/liveTranscriptRows';
import { fileFields } from '@/conversations/transcript/messageBlocks';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { isRecord } from '@/lib/isRecord';
import { type Read, record, text } from '@/lib/readers';

const readSentBlock = record({ type: text }, fileFields);
type SentBlock = Read<typeof readSentBlock>;

function attachmentFromBlock(conversationId: string, block: SentBlock): AttachmentBlock | null {
  // The first of these fields that is neither null nor undefined wins.
  const path = block.sandboxPath ?? block.sandbox_path ?? block.file_path ?? '';
  const sandboxUrl = path && api.sandboxFileUrl(conversationId, path);
  const name = block.name ?? '';
  const size = block.size ?? undefined;
  const commonFields = { ...block, name, size, alt: block.alt ?? undefined, src: block.src ?? undefined };
  const sandboxPath = path || undefined;
  switch (block.type) {
    case 'image':
    case 'image_ref': {
      // An image prefers the sandbox file to its own `src`; audio does it the other way round.
      const src = sandboxUrl || (typeof block.src === 'string' ? mediaUrl(block.src) : null);
      // A picture without a URL is shown as a file name.
      if (src === null)
        return { ...commonFields, type: 'attachment', href: '', file_path: '', size: size ?? 0 };
      // An image named "Boat" without an `alt` gets "Boat"; without a name as well, it gets
      // "image".
      return { ...commonFields, type: 'image', sandboxPath, src, alt: block.alt ?? (name || 'image') };
    }
    case 'attachment':
      return {
        ...commonFields,
        type: 'attachment',
        href: block.href ? mediaUrl(block.href) : sandboxUrl,
        file_path: path,
        size: size ?? 0,
      };
    case 'video':
    case 'video_ref':
      return { ...commonFields, type: 'video', sandboxPath: path };
    case 'audio':
    case 'audio_ref':
      return {
        ...commonFields,
        type: 'audio',
        sandboxPath: path,
        src: typeof block.src === 'string' ? mediaUrl(block.src) : sandboxUrl || undefined,
      };
    default:
      return null;
  }
}

export function liveAttachmentBlocks(
  conversationId: string,
  content: unknown,
): readonly AttachmentBlock[] | undefined {
  if (!Array.isArray(content)) return undefined;
  // An item that can't be read, or whose type isn't known, becomes an empty list, which `flatMap`
  // drops.
  const blocks = content.flatMap((item) => {
    const block = readSentBlock(item);
    return (block && attachmentFromBlock(conversationId, block)) ?? [];
  });
  return blocks.length ? blocks : undefined;
}

/** Puts the saved messages into the live transcript, so that a chat that opens during a reply shows them, too. */
export function ensureLiveTranscriptBase(feed: AccountFeed, conversationId: string) {
  // A live transcript that exists already is left alone, so the saved messages serve only as its
  // beginning.
  if (liveTranscript.has(conversationId)) return;
  const history = cachedMessages(feed.queries, conversationId);
  if (history?.length) cachePersistedMessages(conversationId, history);
}

function cacheUserMessage(feed: AccountFeed, conversationId: string, message: ReportedMessage) {
  const history = cachedMessages(feed.queries, conversationId);
  // If no history is cached, none is created: a list with just this message would look like the
  // whole conversation.
  if (history) setCachedMessages(feed.queries, conversationId, withReportedMessage(history, message));
}

export function applyUserMessage(
  feed: AccountFeed,
  conversationId: string,
  message: ReportedMessage,
  sessionId?: string | null,
) {
  recordConversationUserMessage(conversationId, message, sessionId || undefined);
  // This has to come before the message is added, because it does nothing once the chat has a live
  // transcript. The earlier messages would then be lacking.
  ensureLiveTranscriptBase(feed, conversationId);
  const attachments = liveAttachmentBlocks(conversationId, message.content);
  cacheLiveUserMessage(conversationId, { ...message, ...(attachments && { attachments }) });
  cacheUserMessage(feed, conversationId, message);
}

/** For the message that a reply's state contains. */
export function adoptStateUserMessage(
  feed: AccountFeed,
  conversationId: string,
  message: unknown,
  sessionId?: string | null,
) {
  // An empty object counts as no message.
  if (!isRecord(message) || !Object.keys(message).length) return;
  applyUserMessage(feed, conversationId, reportedMessage(message, `snapshot-${conversationId}`), sessionId);
}
