/*
 * Counts how often rows of a chat are read while a streamed reply grows, and compares a long chat
 * with a short one. Getters on the rows do the counting, so the result doesn't depend on the speed
 * of the machine. Each piece goes through collecting, flushing and the lists derived from the
 * rows, as one step. Work that passes over the whole chat would push the ratio far above the
 * limit.
 */
import type { Bench } from '../scripts/bench';
import { session } from '../src/api/session/session';
import { createOpenChat } from '../src/chat/openChat';
import { keepScrollPositions } from '../src/chat/scrolling/keepScrollPositions';
import { collectText } from '../src/chat/state/collectText';
import { flushStreamedText } from '../src/chat/state/rowChanges';
import { beginRun } from '../src/chat/state/run';
import { askIndex } from '../src/chat/transcript/askIndex';
import { displayItems, rowKey } from '../src/chat/transcript/displayItems';
import { mountedItems } from '../src/chat/transcript/mountedItems';
import { timeSeparatorIds } from '../src/chat/transcript/timeSeparators';
import type { ChatRow } from '../src/conversations/transcript/chatRow';
import { createToasts } from '../src/ui/notices/toasts';

const PIECES = 100;
const ROWS_ON_SCREEN = 6;

/** How often a row is read while a piece of a reply is put into the list. */
function looksPerPiece(count: number, isSteered: boolean): number {
  let looks = 0;
  const rows = Array.from(
    { length: count },
    (_, index): ChatRow => ({
      // Only id and role count their reads. A copy made by spreading reads both once and then
      // holds plain values, so later reads of the copy aren't counted.
      get id() {
        looks += 1;
        return `m${index}`;
      },
      get role() {
        looks += 1;
        return index % 2 ? 'assistant' : 'user';
      },
      text: 'A word or two.',
      at: 1_700_000_000 + index * 10,
      persisted: index < count - 1,
      ...(isSteered &&
        index === count - 1 && { steers: [{ client_message_id: `m${count - 2}`, text_offset: 6 }] }),
    }),
  );
  const chat = createOpenChat({
    user: { id: 'u' },
    conversationId: `c${count}`,
    parameters: {},
    surroundings: { toast: createToasts(), setParameters() {}, openChat() {}, openNewChat() {} },
  });
  // The last row is the running reply: the only one not persisted, and an assistant's, since both
  // counts are even and its index is odd.
  const liveId = `m${count - 1}`;
  chat.mounted = true;
  chat.chatRows.set(rows);
  beginRun(chat, liveId);
  const leave = keepScrollPositions(chat);

  const show = () => {
    collectText(chat, liveId, 'text', 'more ');
    flushStreamedText(chat);
    mountedItems(chat).slice(-ROWS_ON_SCREEN).map(rowKey);
    timeSeparatorIds(chat);
    askIndex(displayItems(chat, chat.chatRows.get()));
  };
  // The first piece may read every row to build the lists, so the count starts again after it.
  show();
  looks = 0;
  for (let piece = 0; piece < PIECES; piece += 1) show();
  leave();
  return looks / PIECES;
}

const benches: Bench[] = [false, true].map((isSteered) => ({
  name: `rows looked at for a piece of a reply${isSteered ? ' that a message has entered' : ''}, in a chat of 5,000 against 20`,
  limit: 1.2,
  async run() {
    await session.setAuth({ id: 'u' }, '', '');
    return looksPerPiece(5000, isSteered) / looksPerPiece(20, isSteered);
  },
}));

export default benches;
