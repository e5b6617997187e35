import type { OpenChat } from '@/chat/openChat';
import { readyToSend } from '@/chat/sending/readyToSend';
import { isNewChat } from '@/chat/state/chatIdentity';
import { newsWaitWhile } from '@/update/calm/newsWaits';

/** News don't cover what waits for the user in the chat, nor a chat that may still turn out to ask something. */
export const holdNews = (chat: OpenChat) =>
  newsWaitWhile(
    () => chat.screenFocused.get() && (chat.views.forms.size > 0 || !(isNewChat(chat) || readyToSend(chat))),
  );
