/*
 * Offers to send a waiting message at once or to withdraw it, by passing the row's id to
 * steerAction.
 */
import { useSelecting } from '@/chat/menus/selectedMessages';
import { deliveryOf } from '@/chat/outbox/steerReceipts';
import { steerAction } from '@/chat/sending/steerActions';
import { useChat } from '@/chat/state/ChatContext';
import { isOwnMessage } from '@/chat/state/isOwnMessage';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { steerReceiptOf } from '@/conversations/transcript/rowRules';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { QueuedActions } from './QueuedActions';

/** Below a message that the running reply hasn't read yet. */
export function SteerActions({ row }: { row: ChatRow }) {
  // The hooks stand before the early return, because React needs them in the same order at each
  // render.
  const chat = useChat();
  const isSelecting = useSelecting(chat);
  const isGuest = chat.memberRole.use(isGuestRole);
  // All four must hold: the row still waits, nothing is being selected, the message is one's own,
  // and its receipt counts as held.
  if (
    !row.steerWaiting ||
    isSelecting ||
    !isOwnMessage(chat, row) ||
    deliveryOf(steerReceiptOf(row)) !== 'held'
  )
    return null;
  // Guests can take their message back, but not push it ahead.
  return (
    <QueuedActions
      onSendNow={isGuest ? undefined : () => void steerAction(chat, row.id, 'now')}
      onWithdraw={() => void steerAction(chat, row.id, 'withdraw')}
    />
  );
}
