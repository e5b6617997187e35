import { api } from '@/api/api';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/opening/chatIdentity';
import { send } from '@/chat/sending/send';
import { displayItems } from '@/chat/transcript/displayItems';
import { t } from '@/i18n/translation';
import { askIndex, type WaitingAsk } from './askIndex';

/** The question that this user may answer. Only the owner of a chat can speak to a running reply. */
export function waitingAsk(chat: OpenChat): WaitingAsk | null {
  const { waiting } = askIndex(displayItems(chat, chat.chatRows.get()));
  const role = chat.memberRole.get();
  return role === 'viewer' || (role === 'member' && waiting?.live) ? null : waiting;
}

/** Another wording makes it another question. */
export const waitingAskKey = (waiting: WaitingAsk | null) =>
  waiting ? `${waiting.ask.id}:${waiting.ask.question}` : '';

/** Gives the answer to the reply that waits for it, or sends it as a message. False when it didn't go out. */
export async function answerWaitingAsk(chat: OpenChat, text: string): Promise<boolean> {
  const waiting = waitingAsk(chat);
  if (!waiting) return false;
  const isShown = stillShown(chat);
  const key = waitingAskKey(waiting);
  if (waiting.live) {
    try {
      const { delivered } = await api.answerAsk(chat.conversationId.get(), waiting.ask.id, text);
      if (!isShown()) return delivered === true;
      if (delivered) {
        chat.liveAskAnswer.set({ id: waiting.ask.id, text });
        chat.answeredAskKey.set(key);
        return true;
      }
    } catch {
      if (isShown()) chat.surroundings.toast.show(t('chat.sendFailedRecovered'), 'error');
      return false;
    }
  }
  const isSent = await send(chat, { text });
  if (isSent && isShown()) chat.answeredAskKey.set(key);
  return isSent;
}
