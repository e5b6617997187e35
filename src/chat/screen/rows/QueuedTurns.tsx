/*
 * Draws the outbox messages that still wait while a reply runs. The hook picks them by id from the
 * waiting messages and returns a finished element, or nothing. Each message becomes an ordinary
 * user row through queuedRowOf. One that carries an old reply shows that reply faded below it; the
 * others get buttons to send them now or to withdraw them.
 */
import { View } from 'react-native';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { useWaitingMessages } from '@/chat/outbox/chatOutbox';
import { afterTurnQueue, unreplacedTurns } from '@/chat/outbox/outboxViews';
import { FadedReply } from '@/chat/screen/reply/FadedReply';
import { queuedRowOf } from '@/chat/sending/optimisticRows';
import { sendQueuedNow, withdrawQueued } from '@/chat/sending/queuedMessages';
import { useChat } from '@/chat/state/ChatContext';
import type { OldReply } from '@/conversations/reply/replyContent';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { space } from '@/ui/theme/scales';
import { QueuedActions } from './QueuedActions';
import { UserRow } from './UserRow';

/** Messages below the running reply that wait for its end. Undefined if there are none. */
export function useQueuedTurns() {
  const chat = useChat();
  const items = useWaitingMessages(chat);
  const withdrawing = chat.withdrawingIds.use();
  // Subscribes to ids only, so that streamed text doesn't render the messages again.
  const ids = chat.chatRows.use((rows) =>
    [...unreplacedTurns(items, rows), ...afterTurnQueue(items, rows, withdrawing)].map(({ id }) => id).join(),
  );
  // An empty string means that neither view holds a message, so the caller gets undefined rather
  // than an empty View.
  if (!ids) return undefined;
  // The order on screen is that of the outbox, not that of the ids: "b,a" with the items a, b
  // still draws a first.
  const waiting = items.filter(({ id }) => ids.split(',').includes(id));
  return (
    <View style={{ gap: space.lg }}>
      {waiting.map((message) =>
        message.oldReply ? (
          <UnreplacedTurn key={message.id} message={message} reply={message.oldReply} />
        ) : (
          <QueuedTurn key={message.id} message={message} />
        ),
      )}
    </View>
  );
}

/** A question that was sent again, but waits for its new reply. */
const UnreplacedTurn = ({ message, reply }: { message: OutboxRow; reply: OldReply }) => (
  <View style={{ gap: space.lg }}>
    <UserRow row={queuedRowOf(message)} />
    <FadedReply reply={reply} />
  </View>
);

function QueuedTurn({ message }: { message: OutboxRow }) {
  const chat = useChat();
  // A guest gets no way to send at once, but can still withdraw the message.
  const isGuest = chat.memberRole.use(isGuestRole);
  return (
    <View>
      <UserRow row={queuedRowOf(message)} />
      <QueuedActions
        busy={message.status === 'sending'}
        onSendNow={isGuest ? undefined : () => void sendQueuedNow(chat, message)}
        onWithdraw={() => void withdrawQueued(chat, message)}
      />
    </View>
  );
}
