import type { OpenChat } from '@/chat/openChat';
import { readyToSend } from '@/chat/sending/readyToSend';
import { isNewChat } from '@/chat/state/chatIdentity';
import { holdWhatsNewWhile } from '@/update/calm/whatsNewHolds';

/** News about the app don't cover a question of the chat, nor a chat that is still loading and may contain one. */
export const holdWhatsNew = (chat: OpenChat) =>
  holdWhatsNewWhile(
    () => chat.screenFocused.get() && (chat.views.forms.size > 0 || !(isNewChat(chat) || readyToSend(chat))),
  );
