import type { OpenChat } from '@/chat/openChat';
import { isOwnMessage } from '@/chat/state/isOwnMessage';
import { isMoreText, type Rows } from '@/chat/state/rowChanges';
import { displayItems } from '@/chat/transcript/displayItems';
import { clientMessageIdOf } from '@/conversations/transcript/rowRules';
import { createDisclosureScrollAnchor } from './disclosureAnchor';
import { fillView } from './listEvents';
import { steerContextMargin } from './pinGeometry';
import { endReveal } from './revealTranscript';
import { clearPin, pinRow, releasePin } from './rowPin';
import { cancelScrollToEnd, scrollTo, setDetached } from './scrollPosition';

/** Others have written since, and the reader was at the end: there the talk goes on. */
function isOvertaken(chat: OpenChat, pinned: string, rows: Rows): boolean {
  if (chat.showScrollButton.get()) return false;
  const later = rows.slice(rows.findIndex(({ id }) => id === pinned) + 1);
  return later.some((row) => row.role === 'user' && !isOwnMessage(chat, row));
}

/** A pin goes with its row. A message that has just entered the running reply gets one. */
function followPins(chat: OpenChat): () => void {
  let waiting: ReadonlySet<string> = new Set();
  return chat.chatRows.subscribe(() => {
    const rows = chat.chatRows.get();
    if (isMoreText(rows)) return;
    const { pin } = chat;
    if (pin && !rows.some(({ id }) => id === pin.id)) clearPin(chat);
    else if (pin?.hold && isOvertaken(chat, pin.id, rows)) releasePin(chat);

    const sent = displayItems(chat, rows).filter(({ role }) => role === 'user');
    const before = waiting;
    waiting = new Set(sent.flatMap(({ id, steerWaiting }) => (steerWaiting ? [id] : [])));
    if (!before.size || chat.detached.get()) return;
    const steers = new Set(rows.flatMap((row) => row.steers?.map(clientMessageIdOf) ?? []));
    const entered = sent.findLast(({ id }) => before.has(id) && !waiting.has(id) && steers.has(id));
    if (entered) pinRow(chat, entered.id, steerContextMargin(chat.scroll.viewportHeight));
  });
}

/** Holds what is pressed in its place, and the rows in theirs, for as long as the conversation is on screen. */
export function keepPlaces(chat: OpenChat): () => void {
  const anchor = createDisclosureScrollAnchor({
    viewport: () => chat.views.frame,
    content: () => chat.views.list?.content() ?? null,
    scroll(offset, maxOffset) {
      scrollTo(chat, offset);
      // With the end in sight, new text is followed again.
      setDetached(chat, maxOffset - offset > 1);
    },
  });
  chat.disclosureAnchor = anchor;
  // Rows that were at hand may have found their places long before the server tells of older ones.
  const stops = [followPins(chat), chat.historyTried.subscribe(() => fillView(chat))];
  return () => {
    for (const stop of stops) stop();
    anchor.cancel();
    endReveal(chat);
    cancelScrollToEnd(chat);
  };
}
