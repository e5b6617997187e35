import type { OpenChat } from '@/chat/openChat';
import { isOwnMessage } from '@/chat/state/isOwnMessage';
import { onlyReplyContentChanged } from '@/chat/state/rowChanges';
import { displayItems } from '@/chat/transcript/displayItems';
import { clientMessageIdOf } from '@/conversations/transcript/rowRules';
import { createDisclosureScrollAnchor } from './disclosureAnchor';
import { fillView } from './listEvents';
import { steerContextMargin } from './pinGeometry';
import { cancelReveal } from './revealTranscript';
import { clearPin, pinRow, releasePin } from './rowPin';
import { cancelRepeatedScroll, isAtNewest, scrollTo, setDetached } from './scrollPosition';

/** Whether others have written after this message, or the user on another device. */
function hasNewsFromElsewhere(chat: OpenChat, messageId: string, waitingIds: ReadonlySet<string>): boolean {
  const rows = chat.chatRows.get();
  const later = rows.slice(rows.findIndex(({ id }) => id === messageId) + 1);
  // Messages sent on this device are pinned themselves: those for the running reply once it has read them.
  return later.some((row) => row.role === 'user' && !(waitingIds.has(row.id) && isOwnMessage(chat, row)));
}

/** Releases the pin when its message is removed, and pins messages that were added to the running reply. */
function followPins(chat: OpenChat): () => void {
  let waitingIds: ReadonlySet<string> = new Set();
  return chat.chatRows.subscribe(() => {
    const rows = chat.chatRows.get();
    if (onlyReplyContentChanged(rows)) return;
    const sent = displayItems(chat, rows).filter(({ role }) => role === 'user');
    const idsWaitingBefore = waitingIds;
    waitingIds = new Set(sent.flatMap(({ id, steerWaiting }) => (steerWaiting ? [id] : [])));

    const { pin } = chat;
    if (pin && !rows.some(({ id }) => id === pin.id)) clearPin(chat);
    // A reader at the end of the chat then follows the new messages.
    else if (pin?.staysPinned && isAtNewest(chat) && hasNewsFromElsewhere(chat, pin.id, waitingIds)) {
      releasePin(chat);
    }

    if (!idsWaitingBefore.size || chat.detached.get()) return;
    const steeredIds = new Set(rows.flatMap((row) => row.steers?.map(clientMessageIdOf) ?? []));
    const justAdded = sent.findLast(
      ({ id }) => idsWaitingBefore.has(id) && !waitingIds.has(id) && steeredIds.has(id),
    );
    if (justAdded) pinRow(chat, justAdded.id, steerContextMargin(chat.scroll.viewportHeight));
  });
}

/** Keeps the pinned message and opened blocks in place while the rows around them change. */
export function keepScrollPositions(chat: OpenChat): () => void {
  const anchor = createDisclosureScrollAnchor({
    viewport: () => chat.views.frame,
    content: () => chat.views.list?.content() ?? null,
    scroll(offset, maxOffset) {
      scrollTo(chat, offset);
      setDetached(chat, maxOffset - offset > 1);
    },
  });
  chat.disclosureAnchor = anchor;
  // Cached messages may be on screen long before the server says whether there are older ones.
  const stops = [followPins(chat), chat.historyTried.subscribe(() => fillView(chat))];
  return () => {
    for (const stop of stops) stop();
    anchor.cancel();
    cancelReveal(chat);
    cancelRepeatedScroll(chat);
  };
}
