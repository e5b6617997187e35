/*
 * Tells whether the one shared call belongs to a given chat. `callPlace` answers once, for event
 * handlers, and `useCallPlace` follows both the call and the chat's id, which may change.
 */
import type { OpenChat } from '@/chat/openChat';
import { sharedVoiceCall, useSharedVoiceCall, type VoiceCallSession } from '@/voice/call/session/sharedCall';

type CallPlace = 'here' | 'elsewhere' | null;

const placeOf = (call: VoiceCallSession, chatId: string): CallPlace => {
  if (!call.conversationId) return null;
  return call.conversationId === chatId ? 'here' : 'elsewhere';
};

export const callPlace = (chat: OpenChat): CallPlace => placeOf(sharedVoiceCall(), chat.conversationId.get());

export function useCallPlace(chat: OpenChat): CallPlace {
  const chatId = chat.conversationId.use();
  return useSharedVoiceCall((call) => placeOf(call, chatId));
}
