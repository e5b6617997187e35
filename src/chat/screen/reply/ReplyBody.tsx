import { useCallback, useRef } from 'react';
import { suppressAutoEmbeds } from '@/chat/conversation/safeMode';
import type { OpenChat } from '@/chat/openChat';
import { askForCleanUp } from '@/chat/sending/askForCleanUp';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import type { PlacedSteps } from '@/chat/transcript/placedSteps';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { ImportedHistoryMessage } from '@/render/message-text/ImportedHistoryMessage';
import { StepSlotContext } from '@/render/StepSlot';
import type { DetailsHandle } from '@/render/step-list/ToolActivity';
import { withStepSlots } from '@/render/stepSlots';
import { StorageQuotaCard } from '@/usage/notices/QuotaCard';
import { StepSlot } from './StepSlot';
import type { StepSlotEntry } from './stepCards';
import { stepSlots } from './stepSlots';

type ReplyBodyProps = {
  row: ChatRow;
  text: string;
  /** Stays the same when the row gets its final id. */
  replyKey: string;
  steps: PlacedSteps;
  details: DetailsHandle | null;
  live: boolean;
  selectable: boolean;
};

/** Returns the same list while only text is added, so that cards in the text aren't rendered again. */
function useSlots(row: ChatRow, steps: PlacedSteps): readonly StepSlotEntry[] {
  const last = useRef<readonly StepSlotEntry[]>([]);
  const slots = stepSlots(row, steps);
  const isSame =
    slots.length === last.current.length &&
    slots.every(({ group }, index) => group === last.current[index]?.group);
  if (!isSame) last.current = slots;
  return last.current;
}

/** One element per chat: a new one would render every reply again. */
const storageCard = memoize((chat: OpenChat) => (
  <StorageQuotaCard userId={chat.user.id} onCleanUp={() => askForCleanUp(chat)} />
));

export function ReplyBody({ row, text, replyKey, steps, details, live, selectable }: ReplyBodyProps) {
  const chat = useChat();
  const id = chat.conversationId.use();
  const isSafe = chat.entryGuardMode.use(suppressAutoEmbeds);
  const slots = useSlots(row, steps);
  const { id: rowId, segmentOf: replyId = rowId } = row;
  const renderStep = useCallback(
    (index: number) => {
      const slot = slots[index];
      return slot && <StepSlot {...{ slot, rowId, replyId, replyKey, details }} streaming={live} />;
    },
    [slots, rowId, replyId, replyKey, details, live],
  );
  if (!text && !slots.length) return null;
  if (row.importedHistory) return <ImportedHistoryMessage content={text} selectable={selectable} />;
  return (
    <StepSlotContext value={renderStep}>
      <ChatMarkdown
        content={withStepSlots(
          text,
          slots.map(({ group }) => group.offset),
        )}
        messageId={replyId}
        conversationId={id === NEW_CHAT ? null : id}
        live={live}
        selectable={selectable}
        suppressAutoEmbeds={isSafe}
        quotaCard={storageCard(chat)}
        flushBottom
      />
    </StepSlotContext>
  );
}
