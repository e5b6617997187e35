import { api } from '@/api/api';
import { HISTORY_PAGE_SIZE, type HistoryMessage } from '@/cache/messages/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/state/chatIdentity';
import { changeRow, changeRows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { fromHistory } from '@/conversations/transcript/historyRows';
import { steerReceiptOf } from '@/conversations/transcript/rowRules';
import { mergeTranscriptOverlay } from '@/conversations/transcript/transcriptMerge';
import { forgetSteer, returnedSteerIds, steerRecords } from './steerRecords';

type Receipt = NonNullable<ReturnType<typeof steerReceiptOf>>;

/** Returns what a running reply did with a message. One that is "queued" for the next turn counts as "held". */
export function deliveryOf(receipt: Receipt | undefined): 'held' | 'steered' | 'returned' | null {
  const delivery = receipt?.delivery;
  if (delivery === 'queued') return 'held';
  return delivery === 'held' || delivery === 'steered' || delivery === 'returned' ? delivery : null;
}

/** False if a running reply refused, returned or only holds the message: it may have to be sent again. */
export const isDelivered = (message: HistoryMessage): boolean => {
  const receipt = steerReceiptOf(fromHistory(message));
  if (!receipt) return true;
  return (
    receipt.accepted === true &&
    deliveryOf(receipt) !== 'returned' &&
    deliveryOf(receipt) !== 'held' &&
    !returnedSteerIds.has(String(message.id))
  );
};

export function applySteerReceipt(chat: OpenChat, id: string, receipt: Receipt) {
  const delivery = deliveryOf(receipt);
  const record = steerRecords.get(id);
  if (record && (delivery === 'held' || delivery === 'steered')) record.delivery = delivery;
  changeRow(chat, id, (row) => ({
    ...row,
    metadata: { ...row.metadata, steer_receipt: { ...steerReceiptOf(row), ...receipt } },
  }));
}

type SteerState = {
  /** Whether the server returned any saved messages: if not, a missing one means nothing. */
  hasSavedMessages: boolean;
  found: boolean;
  receipt: Receipt | undefined;
};

/** Whether a reply has read the message. */
const hasRead = (id: string) => (row: ChatRow) =>
  row.steers?.some((point) => point.client_message_id === id) === true;

/** Asks the server what became of a message that was sent into a running reply. */
export async function refreshSteerState(chat: OpenChat, id: string): Promise<SteerState | null> {
  const isShown = stillShown(chat);
  const { messages } = await api.getMessagesPage(chat.conversationId.get(), 1, HISTORY_PAGE_SIZE);
  if (!isShown()) return null;
  const rows = messages.map(fromHistory);
  const saved = rows.find((row) => row.role === 'user' && row.id === id);
  const receipt = saved && steerReceiptOf(saved);
  if (receipt) applySteerReceipt(chat, id, receipt);
  const isRead = rows.some(hasRead(id));
  if (isRead) {
    forgetSteer(id);
    changeRows(chat, (shown) => mergeTranscriptOverlay(rows, shown));
  }
  return {
    hasSavedMessages: rows.some((row) => row.role === 'user' && row.dbId !== undefined),
    found: saved !== undefined || isRead,
    receipt,
  };
}
