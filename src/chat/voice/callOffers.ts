/*
 * Combines platform, membership, kind of chat and account settings into the calls that a chat may
 * offer. `isPossible` goes into the three account hooks, which run on each render whatever its
 * value, as hooks must.
 */
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { useUiLanguage } from '@/i18n/translation';
import { screenShareSupported, voiceCallSupported } from '@/platform/sound/callSound';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { useVideoCallAllowed, useVoiceCallVision } from '@/voice/call/callConfig';
import { useVoiceCallVoices } from '@/voice/voices/voiceListQuery';

/** Which kinds of calls this chat offers. */
export function useCallOffers() {
  const chat = useChat();
  const language = useUiLanguage();
  const isGuest = chat.memberRole.use(isGuestRole);
  const isWithBots = chat.record.use(isBotChat);
  const isPossible = voiceCallSupported() && !isGuest && !isWithBots;
  const voices = useVoiceCallVoices(chat.user.id, language, isPossible);
  const isVideoAllowed = useVideoCallAllowed(chat.user.id, isPossible);
  const { camera, screen } = useVoiceCallVision(chat.user.id, isPossible);
  // Only an explicit `false` withdraws the offer: while the voices are loading, or if they failed
  // to load, `data` is undefined and voice stays on offer.
  const voice = isPossible && voices.data?.enabled !== false;
  return { voice, video: voice && isVideoAllowed, camera, screen: screen && screenShareSupported() };
}

export type CallOffers = ReturnType<typeof useCallOffers>;
