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

/** What the server says in a call. What a message doesn't name is empty, 0 or false. */
export type VoiceCallMessage = {
  type: (typeof TYPES)[number];
  /** Counts what the user says. */
  turnId: number;
  text: string;
  /** The text was typed. */
  typed: boolean;
  /** The turn is answered in the chat. */
  chat: boolean;
  /** Of a tool. */
  name: string;
  /** Of a chat turn or a task; answered as it came. */
  id: string | number;
  task: string;
  /** Ids of the saved messages. */
  userId: string;
  assistantId: string;
  /** Of an error. */
  code: string;
  message: string;
};

/** Null for what no server of ours says. */
export function readCallMessage(data: unknown): VoiceCallMessage | null {
  const given = typeof data === 'string' ? parseJson(data) : null;
  if (!isRecord(given)) return null;
  const type = TYPES.find((one) => one === given.type);
  if (!type) return null;
  return {
    type,
    turnId: Number(given.turn_id) || 0,
    text: textOf(given.text),
    typed: Boolean(given.typed),
    chat: Boolean(given.chat),
    name: textOf(given.name),
    id: typeof given.id === 'number' ? given.id : textOf(given.id),
    task: textOf(given.task),
    userId: textOf(given.user_id),
    assistantId: textOf(given.assistant_id),
    code: textOf(given.code) || 'error',
    message: textOf(given.message),
  };
}

/** What the app says in a call. */
export type VoiceCallCommand =
  | { type: 'text'; text: string }
  | { type: 'commit' }
  | { type: 'interrupt' }
  | { type: 'frame'; jpeg: string; source: 'camera' | 'screen' }
  | { type: 'camera'; on: false }
  | { type: 'screen'; on: boolean; user: true }
  | { type: 'delegate_result'; id: string | number; text: string; ok: boolean };

export type CallWishes = {
  conversationId: string;
  language: ContentLanguage;
  voice: string;
  /** The call may show what the camera sees. */
  camera: boolean;
  screen: boolean;
};

export function callAddress({ conversationId, language, voice, camera, screen }: CallWishes): string {
  const wishes = {
    token: session.getAccessToken() ?? '',
    conversation_id: conversationId,
    language,
    tz: clientTimezone() || 'UTC',
    voice,
    chat_turns: '1',
    camera: camera ? '1' : '',
    screen: camera && screen ? '1' : '',
  };
  const pairs = Object.entries(wishes).flatMap(([name, value]) =>
    value ? [`${name}=${encodeURIComponent(value)}`] : [],
  );
  return `${apiRoot().replace(/^http/, 'ws')}/voice-call/ws?${pairs.join('&')}`;
}
