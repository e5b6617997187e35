import type { OpenChat } from '@/chat/openChat';
import { sharedVoiceCall, useSharedVoiceCall, type VoiceCallSession } from '@/voice/call/session/sharedCall';

type CallPlace = 'here' | 'elsewhere' | null;

const placeOf = (chat: OpenChat, { conversationId }: VoiceCallSession): CallPlace => {
  if (!conversationId) return null;
  return conversationId === chat.conversationId.get() ? 'here' : 'elsewhere';
};

export const callPlace = (chat: OpenChat): CallPlace => placeOf(chat, sharedVoiceCall());

export function useCallPlace(chat: OpenChat): CallPlace {
  chat.conversationId.use(() => callPlace(chat));
  return useSharedVoiceCall((call) => placeOf(chat, call));
}
