import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox } from '@/chat/outbox/chatOutbox';
import { sendQueuedNow } from '@/chat/sending/queuedMessages';
import { send } from '@/chat/sending/send';
import { handoffDoneText } from '@/computers/in-chat/handoffMessages';
import type { LocalHandoff } from '@/computers/in-chat/handoffStore';
import { getUiLanguage, t } from '@/i18n/translation';

const doneText = ({ computer }: LocalHandoff) =>
  handoffDoneText(getUiLanguage(), computer || t('chat.computerUseTitle'));

export const unsentDoneMessage = (waiting: readonly OutboxRow[], handoff: LocalHandoff) =>
  waiting.find(({ text, status }) => status !== 'editing' && text === doneText(handoff));

/**
 * Tells the assistant that the user is done on the computer. If that message is already waiting, it is sent again
 * instead of a second one.
 */
export async function reportHandoffDone(chat: OpenChat, handoff: LocalHandoff): Promise<boolean> {
  const message = unsentDoneMessage(chatOutbox(chat).state.get().items, handoff);
  if (!message) return send(chat, { text: doneText(handoff) });
  await sendQueuedNow(chat, message);
  return true;
}
