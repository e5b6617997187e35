import { writeCachedRoom, writeOutCachedRoom } from '@/cache/messages/messageFiles';
import { roomCache } from '@/conversations/transcript/recentChatCaches';
import { isOwners, type OpenRoom } from './openRoom';
import { recentRoom } from './roomCaches';

const isOurs = ({ id, stored }: OpenRoom) => {
  const kept = roomCache.get(id)?.room;
  return !kept || kept === stored;
};

/** Left for another screen with the same room, which knows more by now. */
export const isLeftBehind = (room: OpenRoom): boolean => !room.isFocused.get() && !isOurs(room);

/** Keeps the room as it is shown. Ends once the device has it, or can't keep it. */
export async function storeRoom(room: OpenRoom): Promise<void> {
  const snapshot = room.snapshot.get();
  // Before it was read, there is nothing to keep but what the user writes.
  if (!isOwners(room) || (room.loading.get() && !snapshot.messages.length)) return;
  if (isLeftBehind(room)) return;
  const entry = { room: snapshot, updatedAt: Date.now() };
  if (room.stored !== snapshot) roomCache.set(room.id, entry);
  room.stored = snapshot;
  await writeCachedRoom(room.id, entry).catch(() => {});
}

/** The same without a pause: something was written that is nowhere else. */
export async function storeRoomNow(room: OpenRoom): Promise<void> {
  const stored = storeRoom(room);
  await writeOutCachedRoom(room.id).catch(() => {});
  await stored;
}

/** Goes on from what another screen with the same room has left. */
export function catchUp(room: OpenRoom) {
  if (isOurs(room)) return;
  const recent = recentRoom(room.user.id, room.id);
  room.stored = roomCache.get(room.id)?.room ?? null;
  if (recent) room.snapshot.set(recent);
}
