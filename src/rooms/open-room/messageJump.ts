import { oneLine } from '@/lib/oneLine';
import { showsSearchHit } from '@/render/search-text/searchHits';
import { bodyOf } from '@/rooms/messages/messageBody';
import { messageIn, type OpenRoom } from './openRoom';
import { clearFocusTarget, load } from './roomHistory';
import { followBottom, leaveBottom, stayHere } from './roomScroll';
import { showFrom } from './shownMessages';

const FLASH_MS = 2600;
/** Marked words take longer to be found. */
const HIT_MS = 5200;
/** Leaves what was said before in sight. */
const PLACE_IN_VIEW = 0.2;

/** The words by which a message was found, where its text shows them. */
export function markedHit(room: OpenRoom, id: string, query: string): boolean {
  const message = messageIn(room, id);
  const body = message && bodyOf(message).body;
  return body?.kind === 'text' && query !== '' && showsSearchHit(body.text, query);
}

/** Leads the reader to a message, however far back it stands. */
export function jumpToMessage(room: OpenRoom, id: string, hitQuery = '') {
  const target = { id, query: oneLine(hitQuery) };
  room.scroll.leftEnd ||= room.scroll.followingBottom;
  stayHere(room);
  room.focusTarget.set(target);
  if (messageIn(room, id)) arrive(room);
  else void load(room);
}

/** There is no such message, or nobody waits for it any more. */
function returnToEnd(room: OpenRoom) {
  if (!room.scroll.leftEnd) return;
  room.scroll.leftEnd = false;
  followBottom(room);
}

/** Brings the message into view as soon as the list has it. */
export function arrive(room: OpenRoom) {
  const target = room.focusTarget.get();
  if (!target) return returnToEnd(room);
  showFrom(room, target.id);
  if (!room.list?.scrollToRow(target.id, PLACE_IN_VIEW)) return;
  room.scroll.leftEnd = false;
  clearFocusTarget(room);
  leaveBottom(room);
  room.flashed.set(target);
  clearTimeout(room.flashEnds);
  const shownFor = markedHit(room, target.id, target.query) ? HIT_MS : FLASH_MS;
  room.flashEnds = setTimeout(() => room.flashed.set(null), shownFor);
}
