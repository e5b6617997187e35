import { readCachedRoom } from '@/cache/messages/messageFiles';
import { roomCache } from '@/conversations/transcript/recentChatCaches';
import { restoreRoomDeliveries } from '@/rooms/messages/deliveries';
import { keptRoom, type RoomSnapshot } from '@/rooms/messages/roomRecords';

function usable(kept: unknown, ownerId: string, roomId: string): RoomSnapshot | null {
  const room = keptRoom(kept);
  if (room?.cacheOwnerId !== ownerId) return null;
  return { ...room, messages: restoreRoomDeliveries(room.messages, ownerId, roomId) };
}

export const recentRoom = (ownerId: string, roomId: string): RoomSnapshot | null =>
  usable(roomCache.get(roomId)?.room, ownerId, roomId);

export const roomOnDevice = async (ownerId: string, roomId: string): Promise<RoomSnapshot | null> =>
  usable((await readCachedRoom(roomId, ownerId).catch(() => null))?.room, ownerId, roomId);
