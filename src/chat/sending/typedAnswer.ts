import { isDefinitelyOffline } from '@/api/connection/reconnects';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { answerLiveAsk, waitingAsk } from '@/chat/asks/liveAsk';
import { clearDraft } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import type { WaitingAsk } from '@/chat/transcript/askIndex';
import { keyboard } from '@/platform/screen/keyboard';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { editedMessage } from './editedMessage';
import { type SendOptions, sendsDraft } from './messageParts';
import { isBotTurn } from './startTurn';

/** Whether the message is nothing but text. */
const isPlain = ({ text, files, replyTo, pendingApp, scenario, skill, mentionChips }: OutboxRow) =>
  text && !files.length && !replyTo && !pendingApp && !scenario && !skill && !mentionChips.length;

/** Returns the assistant's question that a typed message answers, if the running reply waits for one. */
export function askToAnswer(chat: OpenChat, message: OutboxRow, options: SendOptions): WaitingAsk | null {
  const isTyped = sendsDraft(options) && !editedMessage(chat) && !chat.arrivingFiles.get();
  if (!isTyped || !isPlain(message) || chat.startingSend.get()) return null;
  if (isDefinitelyOffline() || isBotTurn(chat, message) || isGuestRole(chat.memberRole.get())) return null;
  const waiting = waitingAsk(chat);
  // A form with several questions isn't answered by one text.
  return waiting?.live && !waiting.ask.questions ? waiting : null;
}

export async function answerByTyping(chat: OpenChat, ask: WaitingAsk, text: string) {
  const typed = chat.draft.get().text;
  // A second tap must not send the answer as a message, too.
  chat.startingSend.set(true);
  try {
    const outcome = await answerLiveAsk(chat, ask, text);
    if (outcome === 'delivered') {
      if (chat.draft.get().text === typed) clearDraft(chat);
      keyboard.hideOnPhones();
    }
    return outcome;
  } finally {
    chat.startingSend.set(false);
  }
}
