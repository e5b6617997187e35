import { readCachedRoom } from '@/cache/messages/messageFiles';
import { roomCache } from '@/conversations/transcript/recentChatCaches';
import { restoreRoomDeliveries } from '@/rooms/messages/deliveries';
import { type RoomSnapshot, storedRoom } from '@/rooms/messages/roomRecords';

/** Null if the stored room is invalid or belongs to another account. */
function readRoomOf(stored: unknown, ownerId: string, roomId: string): RoomSnapshot | null {
  const room = storedRoom(stored);
  if (room?.cacheOwnerId !== ownerId) return null;
  return { ...room, messages: restoreRoomDeliveries(room.messages, ownerId, roomId) };
}

/** From memory. */
export const recentRoom = (ownerId: string, roomId: string): RoomSnapshot | null =>
  readRoomOf(roomCache.get(roomId)?.room, ownerId, roomId);

/** From the device's storage. */
export const roomOnDevice = async (ownerId: string, roomId: string): Promise<RoomSnapshot | null> =>
  readRoomOf((await readCachedRoom(roomId, ownerId).catch(() => null))?.room, ownerId, roomId);
