import type { VoiceCallMessage } from './callMessages';

export type VoiceCallState =
  'idle' | 'connecting' | 'listening' | 'thinking' | 'speaking' | 'searching' | 'working';

export type VoiceCallRecord = {
  ready: boolean;
  playing: boolean;
  thinking: boolean;
  searching: boolean;
  /** Number of tasks that this device runs in the chat, to report their results to the call. */
  delegating: number;
  /** Turns that the server answers in the chat by itself. */
  chatTurnIds: ReadonlySet<string>;
  /** True while the server hasn't confirmed the words that the user is speaking. */
  pending: boolean;
};

export const newCallRecord = (): VoiceCallRecord => ({
  ready: false,
  playing: false,
  thinking: false,
  searching: false,
  delegating: 0,
  chatTurnIds: new Set(),
  pending: false,
});

const withoutItem = <T>(items: ReadonlySet<T>, gone: T) =>
  new Set([...items].filter((item) => item !== gone));

export function applyCallMessage(call: VoiceCallRecord, message: VoiceCallMessage): VoiceCallRecord {
  const id = String(message.id);
  switch (message.type) {
    case 'ready':
      return { ...call, ready: true };
    case 'user_partial':
      return { ...call, pending: message.text.trim() !== '' };
    case 'user_final':
      return { ...call, pending: false };
    case 'assistant_start':
      return { ...call, pending: false, thinking: true, searching: false };
    case 'tool':
      return { ...call, searching: message.name === 'web_search' };
    case 'assistant_done':
    case 'interrupted':
      return { ...call, thinking: false, searching: false };
    case 'chat_turn':
      return id ? { ...call, chatTurnIds: new Set([...call.chatTurnIds, id]) } : call;
    case 'chat_turn_done':
      return { ...call, chatTurnIds: withoutItem(call.chatTurnIds, id) };
    default:
      return call;
  }
}

export function callStateOf(call: VoiceCallRecord): VoiceCallState {
  if (!call.ready) return 'connecting';
  if (call.playing) return 'speaking';
  if (call.delegating > 0 || call.chatTurnIds.size > 0) return 'working';
  if (call.searching) return 'searching';
  return call.thinking ? 'thinking' : 'listening';
}
