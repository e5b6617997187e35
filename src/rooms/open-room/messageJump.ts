import { oneLine } from '@/lib/oneLine';
import { showsSearchHit } from '@/render/search-text/searchHits';
import { bodyOf } from '@/rooms/messages/messageBody';
import { messageIn, type OpenRoom } from './openRoom';
import { clearFocusTarget, load } from './roomHistory';
import { followBottom, leaveBottom, stopFollowing } from './roomScroll';
import { showFrom } from './shownMessages';

const BUBBLE_FLASH_MS = 2600;
const WORDS_FLASH_MS = 5200;
/** The message is placed this far down the screen, so that earlier messages stay visible above it. */
const PLACE_IN_VIEW = 0.2;

/** True if the search words are highlighted in the text, false if the whole bubble is. */
export function highlightsSearchWords(room: OpenRoom, id: string, query: string): boolean {
  const message = messageIn(room, id);
  const body = message && bodyOf(message).body;
  return body?.kind === 'text' && query !== '' && showsSearchHit(body.text, query);
}

export function jumpToMessage(room: OpenRoom, id: string, hitQuery = '') {
  const target = { id, query: oneLine(hitQuery) };
  room.scroll.leftEndByJump ||= room.scroll.followingBottom;
  stopFollowing(room);
  room.focusTarget.set(target);
  if (messageIn(room, id)) finishJump(room);
  else void load(room);
}

/** After a jump whose message wasn't found. */
function returnToEnd(room: OpenRoom) {
  if (!room.scroll.leftEndByJump) return;
  room.scroll.leftEndByJump = false;
  followBottom(room);
}

/** Called after every change of the list. The jump ends once the list contains the message. */
export function finishJump(room: OpenRoom) {
  const target = room.focusTarget.get();
  if (!target) return returnToEnd(room);
  showFrom(room, target.id);
  if (!room.list?.scrollToRow(target.id, PLACE_IN_VIEW)) return;
  room.scroll.leftEndByJump = false;
  clearFocusTarget(room);
  leaveBottom(room);
  room.flashedMessage.set(target);
  clearTimeout(room.flashTimer);
  const flashMs = highlightsSearchWords(room, target.id, target.query) ? WORDS_FLASH_MS : BUBBLE_FLASH_MS;
  room.flashTimer = setTimeout(() => room.flashedMessage.set(null), flashMs);
}
