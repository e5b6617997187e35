import type { OpenChat } from '@/chat/openChat';
import { readyToSend } from '@/chat/sending/readyToSend';
import { send } from '@/chat/sending/send';
import { isNewChat } from '@/chat/state/chatIdentity';
import type { Rows } from '@/chat/state/rowChanges';
import { displayItems } from '@/chat/transcript/displayItems';
import { cloudBrowserTools, cloudNeedsYou } from '@/cloud-browser/browserTools';
import { cloudHandbackText, localHandoffOf } from '@/computers/in-chat/handoffMessages';
import {
  handoffDoneAsk,
  type LocalHandoff,
  openLocalHandoffChat,
  showLocalHandoff,
  subscribeHandoffAsks,
  takeCloudHandbackAsk,
  takeHandoffDoneAsk,
} from '@/computers/in-chat/handoffStore';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isPersistedTerminalAssistant } from '@/conversations/transcript/historyRows';
import { isCallMessage } from '@/conversations/transcript/rowRules';
import { getUiLanguage } from '@/i18n/translation';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { getToolActivityRows } from '@/render/steps/rows/toolRows';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { reportHandoffDone } from './reportHandoffDone';

/** Returns null if the last reply failed or was answered: then the assistant doesn't wait for the user. */
export function latestReply(chat: OpenChat, rows: Rows): ChatRow | null {
  const { isLive } = chat.run.get();
  const last = displayItems(chat, rows).findLast(
    // What is said in a call doesn't answer a running reply.
    (row) => (row.role === 'user' || !row.metadata?.notice) && !(isLive && isCallMessage(row)),
  );
  return last?.role === 'assistant' && !last.errored ? last : null;
}

export const replySteps = (row: ChatRow) =>
  getToolActivityRows(row.tools, !isPersistedTerminalAssistant(row));

const replyThatMayWait = (chat: OpenChat) =>
  isGuestRole(chat.memberRole.get()) ? null : latestReply(chat, chat.chatRows.get());

export function latestReplyHandoff(chat: OpenChat): LocalHandoff | null {
  const reply = replyThatMayWait(chat);
  return reply && localHandoffOf(replySteps(reply));
}

function cloudNeedsUser(chat: OpenChat): boolean {
  const reply = replyThatMayWait(chat);
  if (!reply) return false;
  const { isLive, rowId } = chat.run.get();
  const isRunning = isLive && rowId === reply.id && !reply.persisted && !reply.errored;
  return cloudNeedsYou(cloudBrowserTools(replySteps(reply)), isRunning);
}

/**
 * While the assistant waits for the user at a computer, the computer's screen shows what to do there. Once the
 * user is done, the assistant is told to continue.
 */
export function followHandoffs(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();

  /** The user has pressed "done" on a computer's page, which asks the chat to tell the assistant. */
  function continueAfterHandoff(handoff: LocalHandoff | null) {
    const device = handoffDoneAsk(id);
    if (device && handoff && (!handoff.device_id || handoff.device_id === device)) {
      takeHandoffDoneAsk(id);
      void reportHandoffDone(chat, handoff);
    }
    // While a reply is running, the assistant can't be told that the user is done.
    if (chat.run.get().isLive) return;
    if (takeCloudHandbackAsk(id) && cloudNeedsUser(chat)) {
      void send(chat, { text: cloudHandbackText(getUiLanguage()), continueReply: true });
    }
  }
  const update = () => {
    const handoff = latestReplyHandoff(chat);
    showLocalHandoff(id, handoff);
    if (readyToSend(chat)) continueAfterHandoff(handoff);
  };
  const stop = combineUnsubscribes(
    openLocalHandoffChat(id),
    chat.chatRows.subscribe(update),
    chat.memberRole.subscribe(update),
    chat.runPlaceKnown.subscribe(update),
    chat.run.subscribe(update),
    subscribeHandoffAsks(update),
  );
  update();
  return stop;
}
