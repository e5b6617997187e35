import type { OpenChat } from '@/chat/openChat';
import { send } from '@/chat/sending/send';
import { callPlace } from '@/chat/voice/callPlace';
import { sendIntoCall } from '@/chat/voice/startCall';

export function submitComposer(chat: OpenChat) {
  if (callPlace(chat) === 'here') sendIntoCall(chat);
  else void send(chat);
}
