import type { OpenChat } from '@/chat/openChat';
import { send } from '@/chat/sending/send';
import { callPlace } from '@/chat/voice/callHere';
import { sendIntoCall } from '@/chat/voice/startCall';

/** During a call of this chat, the text goes into the call. */
export function submitComposer(chat: OpenChat) {
  if (callPlace(chat) === 'here') sendIntoCall(chat);
  else void send(chat);
}
