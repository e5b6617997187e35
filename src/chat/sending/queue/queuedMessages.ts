import { takeOutboxFiles } from '@/cache/outbox/outboxFiles';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/opening/chatIdentity';
import { stop } from '@/chat/reply/stopReply';
import { fillComposer, giveBack, hasDraft, restoreQueuedChips } from '@/chat/sending/composerParts';
import { draftsWritten } from '@/composer/input/composerDrafts';
import { t } from '@/i18n/translation';
import { chatOutbox } from './chatOutbox';
import { reportQueueSaveFailed } from './outboxCallbacks';

const isOnItsWay = ({ status }: OutboxRow) => status === 'sending' || status === 'editing';

/** Puts a message at the head of the queue and makes room for it: a reply that runs is stopped. */
export async function sendQueuedNow(chat: OpenChat, { id }: OutboxRow) {
  const isShown = stillShown(chat);
  try {
    const rows = await chatOutbox(chat).update((items) => {
      const wanted = items.find((item) => item.id === id);
      if (!wanted || isOnItsWay(wanted)) return items;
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

/** Takes back a message that waits for the running reply. Its text is in the draft, also of a chat that was left. */
export async function withdrawQueued(chat: OpenChat, { id, status }: OutboxRow) {
  const withdrawing = chat.withdrawingIds;
  if (status !== 'queued' || withdrawing.get().has(id)) return;
  const conversationId = chat.conversationId.get();
  const outbox = chatOutbox(chat);
  withdrawing.set(new Set([...withdrawing.get(), id]));
  try {
    // Marked first: from now on nobody sends it, and nothing removes it before the draft has its text.
    const rows = await outbox.update((items) =>
      items.map((item) =>
        item.id === id && item.status === 'queued' ? { ...item, status: 'editing' } : item,
      ),
    );
    const taken = rows.find((item) => item.id === id && item.status === 'editing');
    if (!taken) return;
    giveBack(chat, conversationId, { ...taken, files: await takeOutboxFiles(id, taken.files) });
    await draftsWritten();
    await outbox.update((items) => items.filter((item) => item.id !== id));
  } catch {
    reportQueueSaveFailed(chat);
  } finally {
    withdrawing.set(new Set([...withdrawing.get()].filter((other) => other !== id)));
  }
}

/** Puts a waiting message into the composer. It keeps its place until it is sent again or removed. */
export async function editQueued(chat: OpenChat, { id }: OutboxRow): Promise<boolean> {
  const isShown = stillShown(chat);
  const isBusy = () => hasDraft(chat) || chat.takePhase.get() !== 'idle';
  if (isBusy()) {
    chat.surroundings.toast.info(t('chat.restoreQueuedDraftBusy'));
    return false;
  }
  try {
    const mayBeEdited = (item: OutboxRow) =>
      item.id === id && item.status !== 'sending' && item.status !== 'unconfirmed';
    const rows = await chatOutbox(chat).update((items) =>
      items.map((item) => (mayBeEdited(item) ? { ...item, status: 'editing' } : item)),
    );
    const edited = rows.find((item) => item.id === id && item.status === 'editing');
    // The message may be removed while its files still stand in the composer.
    const files = edited ? await takeOutboxFiles(id, edited.files) : [];
    if (!edited || !isShown() || isBusy()) return false;
    chat.editingQueued = id;
    chat.selection.set(edited.selection);
    chat.cloudFallback.set(false);
    fillComposer(chat, { ...edited, files });
    chat.composerInput?.focus();
    return true;
  } catch {
    reportQueueSaveFailed(chat);
    return false;
  }
}

/** A draft keeps the text and the files of an edited message. What else belongs to it lies in the outbox. */
export function completeEdited(chat: OpenChat): undefined {
  const id = chat.editingQueued;
  if (!id) return;
  const isShown = stillShown(chat);
  chatOutbox(chat)
    .update((items) => items)
    .then((items) => {
      const edited = items.find((item) => item.id === id && item.status === 'editing');
      if (!edited || !isShown() || chat.editingQueued !== id) return;
      if (!chat.replyQuote.get()) chat.replyQuote.set(edited.replyTo);
      if (!chat.pendingApp.get()) chat.pendingApp.set(edited.pendingApp);
      restoreQueuedChips(chat, edited);
    })
    // It is told where the waiting messages are followed.
    .catch(() => {});
}

export async function removeQueued(chat: OpenChat, { id }: OutboxRow) {
  try {
    await chatOutbox(chat).update((items) =>
      items.filter((item) => item.id !== id || item.status === 'sending' || item.status === 'unconfirmed'),
    );
    if (chat.editingQueued === id) chat.editingQueued = null;
  } catch {
    reportQueueSaveFailed(chat);
  }
}
