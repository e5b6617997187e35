import { finishWritingCachedRoom, writeCachedRoom } from '@/cache/messages/messageFiles';
import { roomCache } from '@/conversations/transcript/recentChatCaches';
import { pause } from '@/lib/pause';
import { mergeRoomDeliveries } from '@/rooms/messages/deliveries';
import type { RoomSnapshot } from '@/rooms/messages/roomRecords';
import { joinHistory, leavesGap, savedHistory } from './joinHistory';
import { isOwnerSignedIn, type OpenRoom } from './openRoom';
import { recentRoom } from './roomCaches';

/** Another screen of the same room has written to the cache since this one last read or wrote it. */
const wasStoredElsewhere = ({ id, stored }: OpenRoom) => {
  const cached = roomCache.get(id)?.room;
  return cached !== undefined && cached !== stored;
};

/** True if another screen of the same room was opened later and has newer data. */
export const hasNewerScreen = (room: OpenRoom): boolean => !room.isFocused.get() && wasStoredElsewhere(room);

export async function storeRoom(room: OpenRoom): Promise<void> {
  const snapshot = room.snapshot.get();
  // Before the room has loaded, only messages written on this device are worth storing.
  if (!isOwnerSignedIn(room) || (room.loading.get() && !snapshot.messages.length)) return;
  if (hasNewerScreen(room)) return;
  const entry = { room: snapshot, updatedAt: Date.now() };
  if (room.stored !== snapshot) roomCache.set(room.id, entry);
  room.stored = snapshot;
  await writeCachedRoom(room.id, entry).catch(() => {});
}

/** Storing a long room blocks the app for a moment, so a new message is drawn first. */
const DRAWN_AFTER_MS = 50;

/** Like `storeRoom`, but writes almost at once, because a new message exists nowhere else. */
export async function storeRoomNow(room: OpenRoom): Promise<void> {
  const stored = storeRoom(room);
  await Promise.race([stored, pause(DRAWN_AFTER_MS)]);
  await finishWritingCachedRoom(room.id).catch(() => {});
  await stored;
}

/**
 * Keeps the older messages that somebody reads on this screen, and adds those of the other screen below them. If
 * messages are missing in between, only the older ones stay, and `load` fills the gap.
 */
function keepOlder(room: OpenRoom, recent: RoomSnapshot): RoomSnapshot {
  const known = savedHistory(room.snapshot.get());
  const newer = savedHistory(recent);
  const history = leavesGap(known, newer) ? known : joinHistory(known, newer);
  const messages = mergeRoomDeliveries(history.messages, recent.messages, room.user.id, room.id);
  return { ...recent, ...history, messages };
}

export function catchUpWithOtherScreens(room: OpenRoom) {
  if (!wasStoredElsewhere(room)) return;
  const recent = recentRoom(room.user.id, room.id);
  room.stored = roomCache.get(room.id)?.room ?? null;
  if (recent) room.snapshot.set(room.scroll.followingBottom ? recent : keepOlder(room, recent));
}
