import { isDefinitelyOffline } from '@/api/connection/reconnects';
import { takeOutboxFiles } from '@/cache/outbox/outboxFiles';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { changeDraft, fillDraft, hasDraft } from '@/chat/draft/draft';
import { focusComposer } from '@/chat/draft/focusComposer';
import { takeIntoComposer } from '@/chat/draft/returnToComposer';
import { showSelection } from '@/chat/model-and-computer/modelChoice';
import { restoreComputer } from '@/chat/model-and-computer/runPlace';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox } from '@/chat/outbox/chatOutbox';
import { reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { returnedSteerIds, withdrawnQueuedIds } from '@/chat/outbox/steerRecords';
import { stop } from '@/chat/replies/stopReply';
import { stillShown } from '@/chat/state/chatIdentity';
import { dropRows } from '@/chat/state/droppedRows';
import { setUsesCloudFallback } from '@/chat/state/run';
import { t } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { findArrived, isInDoubt } from './confirmOutbox';
import { asEdited, endAbandonedEdits } from './editedMessage';

const isSendingOrEditing = ({ status }: OutboxRow) => status === 'sending' || status === 'editing';

/** Moves a message to the front of the queue and stops the running reply, so that it is sent at once. */
export async function sendQueuedNow(chat: OpenChat, { id }: OutboxRow) {
  const isShown = stillShown(chat);
  try {
    const rows = await chatOutbox(chat).update((items) => {
      const wanted = items.find((item) => item.id === id);
      if (!wanted || isSendingOrEditing(wanted)) return items;
      return [
        { ...wanted, status: 'queued', restoreBlocked: false },
        ...items.filter((item) => item !== wanted),
      ];
    });
    if (rows[0]?.id === id && rows[0].status === 'queued' && isShown()) await stop(chat, { sendNow: true });
  } catch {
    reportQueueSaveFailed(chat);
  }
}

/** Moves a waiting message back to the composer, below what is being written there. */
export async function withdrawQueued(chat: OpenChat, { id, status }: OutboxRow) {
  const withdrawing = chat.withdrawingIds;
  if (status !== 'queued' || withdrawing.get().has(id)) return;
  const conversationId = chat.conversationId.get();
  const outbox = chatOutbox(chat);
  withdrawing.set(new Set([...withdrawing.get(), id]));
  try {
    // Marked first, so that nothing sends or removes the message before its text is in the draft.
    const rows = await outbox.update((items) =>
      items.map((item) =>
        item.id === id && item.status === 'queued' ? { ...item, status: 'editing' } : item,
      ),
    );
    const taken = rows.find((item) => item.id === id && item.status === 'editing');
    if (!taken) return;
    const files = await takeOutboxFiles(id, taken.files);
    await takeIntoComposer(chat, conversationId, { ...taken, files });
    await outbox.update((items) => items.filter((item) => item.id !== id));
  } catch {
    reportQueueSaveFailed(chat);
  } finally {
    withdrawing.set(new Set([...withdrawing.get()].filter((other) => other !== id)));
  }
}

const ARRIVAL_TIMEOUT_MS = 3000;

/** A message that has arrived leaves the queue, because editing would send it twice. */
async function hasArrived(chat: OpenChat, id: string): Promise<boolean> {
  if (isDefinitelyOffline()) return false;
  const arrived = await Promise.race([
    findArrived(chat, [id]).catch(() => null),
    pause(ARRIVAL_TIMEOUT_MS).then(() => null),
  ]);
  if (!arrived?.has(id)) return false;
  await chatOutbox(chat).update((items) => items.filter((item) => !(item.id === id && isInDoubt(item))));
  chat.surroundings.toast.info(t('chat.queueArrived'));
  return true;
}

/** Puts a waiting message into the empty composer. It keeps its place in the queue until it is sent again. */
export async function editQueued(chat: OpenChat, { id }: OutboxRow): Promise<boolean> {
  const isShown = stillShown(chat);
  const isBusy = () => hasDraft(chat) || chat.takePhase.get() !== 'idle';
  if (isBusy()) {
    chat.surroundings.toast.info(t('chat.restoreQueuedDraftBusy'));
    return false;
  }
  const outbox = chatOutbox(chat);
  try {
    const waiting = outbox.state.get().items.find((item) => item.id === id);
    if (!waiting || (isInDoubt(waiting) && (await hasArrived(chat, id)))) return false;
    // Taken first, because the queue may drop the message while the composer needs its files.
    const files = await takeOutboxFiles(id, waiting.files);
    const rows = await outbox.update((items) =>
      items.map((item) => (item.id === id && item.status !== 'sending' ? asEdited(item) : item)),
    );
    const edited = rows.find((item) => item.id === id && item.status === 'editing');
    if (!edited) return false;
    if (!isShown() || isBusy()) {
      await endAbandonedEdits(chat);
      return false;
    }
    // The transcript also shows unconfirmed messages.
    dropRows(chat.conversationId.get(), [id]);
    showSelection(chat, edited.selection);
    restoreComputer(chat, edited.localDevice);
    // The last reply may have run in the cloud instead of on the computer that is now chosen again.
    setUsesCloudFallback(chat, false);
    fillDraft(chat, { ...edited, files }, id);
    focusComposer(chat);
    return true;
  } catch {
    reportQueueSaveFailed(chat);
    return false;
  }
}

export async function removeQueued(chat: OpenChat, { id }: OutboxRow) {
  const conversationId = chat.conversationId.get();
  let isRemoved = false;
  try {
    await chatOutbox(chat).update((items) => {
      const others = items.filter((item) => item.id !== id || item.status === 'sending');
      isRemoved = others.length < items.length;
      return others;
    });
    // An unconfirmed message is also in the transcript. If it has arrived, it returns with the saved messages.
    if (isRemoved) dropRows(conversationId, [id]);
    // The server keeps messages that a reply has returned.
    if (isRemoved && returnedSteerIds.has(id)) withdrawnQueuedIds.add(id);
    if (chat.draft.get().edits === id) changeDraft(chat, { edits: null });
  } catch {
    reportQueueSaveFailed(chat);
  }
}
