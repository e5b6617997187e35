/*
 * Translates between the server's wire format and the app's types for a voice call. Incoming data
 * is checked once, on reading, so the code that applies messages can use each field without
 * testing for its presence. Outgoing commands are described only as types, while the settings of a
 * call travel in the address that opens the socket.
 */
import { apiRoot } from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import type { ContentLanguage } from '@/i18n/languages';
import { clientTimezone } from '@/i18n/timeZone';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { textOf } from '@/lib/readers';

const TYPES = [
  'ready',
  'user_partial',
  'user_final',
  'assistant_start',
  'assistant_delta',
  'assistant_done',
  'tool',
  'chat_turn',
  'chat_turn_done',
  'interrupted',
  'saved',
  'delegate',
  'error',
] as const;

/** A message from the server. Missing fields are empty, 0 or false. */
export type VoiceCallMessage = {
  type: (typeof TYPES)[number];
  turnId: number;
  text: string;
  typed: boolean;
  /** True if the answer appears as messages in the chat instead of being spoken. */
  chat: boolean;
  name: string;
  /** Id of a chat turn or a task. Replies to the server must contain the id in the same type. */
  id: string | number;
  task: string;
  userId: string;
  assistantId: string;
  code: string;
  message: string;
};

/**
 * Null means that the data should be ignored: it isn't text, isn't a JSON object or has an
 * unlisted type.
 */
export function readCallMessage(data: unknown): VoiceCallMessage | null {
  const fields = typeof data === 'string' ? parseJson(data) : null;
  if (!isRecord(fields)) return null;
  // Comparing with the list, instead of looking up a key in an object, keeps a type such as
  // 'constructor' from matching an inherited property.
  const type = TYPES.find((known) => known === fields.type);
  if (!type) return null;
  // A turn number sent as '3' becomes 3, but a numeric id stays a number, because replies must
  // repeat it unchanged.
  return {
    type,
    turnId: Number(fields.turn_id) || 0,
    text: textOf(fields.text),
    typed: Boolean(fields.typed),
    chat: Boolean(fields.chat),
    name: textOf(fields.name),
    id: typeof fields.id === 'number' ? fields.id : textOf(fields.id),
    task: textOf(fields.task),
    userId: textOf(fields.user_id),
    assistantId: textOf(fields.assistant_id),
    code: textOf(fields.code) || 'error',
    message: textOf(fields.message),
  };
}

export type VoiceCallCommand =
  | { type: 'text'; text: string }
  | { type: 'commit' }
  | { type: 'interrupt' }
  | { type: 'frame'; jpeg: string; source: 'camera' | 'screen' }
  | { type: 'camera'; on: false }
  | { type: 'screen'; on: boolean; user: true }
  | { type: 'delegate_result'; id: string | number; text: string; ok: boolean };

export type CallParameters = {
  conversationId: string;
  language: ContentLanguage;
  voice: string;
  camera: boolean;
  screen: boolean;
};

export function callAddress({ conversationId, language, voice, camera, screen }: CallParameters): string {
  const parameters = {
    token: session.getAccessToken() ?? '',
    conversation_id: conversationId,
    language,
    tz: clientTimezone() || 'UTC',
    voice,
    chat_turns: '1',
    camera: camera ? '1' : '',
    screen: camera && screen ? '1' : '',
  };
  // Empty values are left out, so a switched-off camera sends no parameter at all.
  const pairs = Object.entries(parameters).flatMap(([name, value]) =>
    value ? [`${name}=${encodeURIComponent(value)}`] : [],
  );
  // Only the start of the scheme is replaced: http becomes ws, and https becomes wss.
  return `${apiRoot().replace(/^http/, 'ws')}/voice-call/ws?${pairs.join('&')}`;
}
