import { flag, id, list, nameText, number, oneOf, type Read, record, text } from '@/lib/readers';
import { bot } from './bot';
import { localizeSearchPlaceholders } from './cardNames';
import { person } from './people';

const guestAccess = record({}, { role: oneOf('viewer', 'member'), owner: person });

/** Only sent by searches. */
const searchHitFields = {
  message_id: id,
  match_time: text,
  is_user_message: flag,
  /** The text to scroll to in the chat. */
  locate: text,
  excerpt: text,
  /** The matches in `excerpt`: start and end of each. */
  ranges: list(list(number)),
  terms: list(text),
  sender: record({}, { role: text, name: nameText }),
  conversation_hits: number,
};

const sentConversation = record(
  { id },
  {
    ...searchHitFields,
    title: nameText,
    created_at: text,
    updated_at: text,
    last_activity_time: text,
    is_pinned: flag,
    snippet: text,
    kind: text,
    bot,
    bots: list(bot),
    incognito: flag,
    project_id: id,
    /** The library file to which the chat belongs. */
    kb_file_id: id,
    kb_file_name: text,
    kb_auto_save_paused: flag,
    app_id: id,
    app_title: nameText,
    app_status: text,
    app_token: text,
    context_kind: text,
    context_resource_id: id,
    chat_model: text,
    reasoning_effort: text,
    /** Only set in chats that others share with the user. */
    access: guestAccess,
  },
);
type SentConversation = Read<typeof sentConversation>;

export type Conversation = ReturnType<typeof conversationOf>;

export function normalizeConversation(value: unknown): Conversation | undefined {
  const sent = sentConversation(value);
  return sent && conversationOf(sent);
}

function conversationOf(sent: SentConversation) {
  return {
    id: sent.id,
    title: sent.title ?? null,
    created_at: sent.created_at,
    updated_at: sent.last_activity_time ?? sent.updated_at ?? sent.created_at,
    pinned: sent.is_pinned ?? false,
    snippet: sent.snippet && localizeSearchPlaceholders(sent.snippet),
    /** "ai" (the main assistant), "chat", "bot_dm", "bot_group" or "room". */
    kind: sent.kind,
    bot: sent.bot,
    bots: sent.bots,
    incognito: sent.incognito ?? false,
    project_id: sent.project_id ?? null,
    ...searchHitOf(sent),
    kb_file_id: sent.kb_file_id ?? null,
    kb_file_name: sent.kb_file_name ?? null,
    kb_auto_save_paused: sent.kb_auto_save_paused ?? false,
    app_id: sent.app_id ?? null,
    app_title: sent.app_title ?? null,
    app_status: sent.app_status ?? null,
    app_token: sent.app_token ?? null,
    /** The kind of thing that the chat is about, such as "file". */
    context_kind: sent.context_kind ?? null,
    context_resource_id: sent.context_resource_id ?? null,
    chat_model: sent.chat_model ?? null,
    reasoning_effort: sent.reasoning_effort ?? null,
    ...(sent.access && { access: sent.access }),
  };
}

function searchHitOf(sent: SentConversation) {
  return {
    // The server sends 0 if no single message matched.
    message_id: sent.message_id === '0' ? undefined : (sent.message_id ?? undefined),
    match_time: sent.match_time,
    is_user_message: sent.is_user_message,
    locate: sent.locate,
    ...(typeof sent.excerpt === 'string' && {
      excerpt: sent.excerpt,
      ranges: sent.ranges ?? [],
      terms: sent.terms ?? [],
    }),
    ...(sent.sender && { sender: sent.sender }),
    ...(typeof sent.conversation_hits === 'number' && { conversation_hits: sent.conversation_hits }),
  };
}
