import type { OpenChat } from '@/chat/openChat';
import { readyToSend } from '@/chat/sending/readyToSend';
import { isNewChat } from '@/chat/state/chatIdentity';
import { holdWhatsNewWhile } from '@/update/calm/whatsNewHolds';

/** News about the app must not cover a question from the assistant, nor a loading chat that may contain one. */
export const holdWhatsNew = (chat: OpenChat) =>
  holdWhatsNewWhile(() => {
    const hasQuestion = chat.views.forms.size > 0;
    const isLoading = !isNewChat(chat) && !readyToSend(chat);
    return chat.screenFocused.get() && (hasQuestion || isLoading);
  });
