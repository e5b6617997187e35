/*
 * Sends by the first route that fits: the call in this chat, a voice take under way, or an
 * ordinary send.
 */
import type { OpenChat } from '@/chat/openChat';
import { send } from '@/chat/sending/send';
import { callPlace } from '@/chat/voice/callPlace';
import { sendIntoCall } from '@/chat/voice/startCall';
import { finishTake } from '@/chat/voice/voiceTake';

export function submitComposer(chat: OpenChat) {
  if (callPlace(chat) === 'here') sendIntoCall(chat);
  else if (chat.takePhase.get() !== 'idle') finishTake(chat, 'send');
  else void send(chat);
}
