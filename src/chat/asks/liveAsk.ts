import { api } from '@/api/api';
import { setHalfAnswers } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import { askIndex, type WaitingAsk } from '@/chat/transcript/askIndex';
import { displayItems } from '@/chat/transcript/displayItems';
import { t } from '@/i18n/translation';

/**
 * The question that the assistant has asked last, if it is open and this user may answer. Viewers never may,
 * and only the chat's owner may answer a running reply.
 */
export function waitingAsk(chat: OpenChat): WaitingAsk | null {
  const { waiting } = askIndex(displayItems(chat, chat.chatRows.get()));
  const role = chat.memberRole.get();
  return role === 'viewer' || (role === 'member' && waiting?.live) ? null : waiting;
}

export const waitingAskKey = (waiting: WaitingAsk | null) =>
  waiting ? `${waiting.ask.id}:${waiting.ask.question}` : '';

export function noteAnswered(chat: OpenChat, waiting: WaitingAsk, text: string) {
  chat.lastAnswer.set({ key: waitingAskKey(waiting), id: waiting.ask.id, text });
  setHalfAnswers(chat, null);
}

/** "not wanted" means that the reply no longer waits: the answer has to be sent as a message. */
export async function answerLiveAsk(
  chat: OpenChat,
  waiting: WaitingAsk,
  text: string,
): Promise<'delivered' | 'not wanted' | 'failed'> {
  const isShown = stillShown(chat);
  const { id } = waiting.ask;
  try {
    const { delivered } = await api.answerAsk(chat.conversationId.get(), id, text);
    if (!delivered) return 'not wanted';
    if (isShown()) noteAnswered(chat, waiting, text);
    return 'delivered';
  } catch {
    if (isShown()) chat.surroundings.toast.show(t('chat.sendFailedRecovered'), 'error');
    return 'failed';
  }
}
