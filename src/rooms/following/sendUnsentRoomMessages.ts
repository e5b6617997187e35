import type { User } from '@/api/session/session';
import { unsentRooms } from '@/cache/messages/chatFolder';
import { recentRoom, roomOnDevice } from '@/rooms/open-room/roomCaches';
import { sendWaiting } from '@/rooms/sending/sendMessage';
import type { Toasts } from '@/ui/notices/toasts';
import { openRoom } from './enterRoom';

/** Sends messages that were written offline before the app was closed, even if nobody opens their rooms. */
export async function sendUnsentRoomMessages(user: User, toast: Toasts): Promise<void> {
  for (const id of await unsentRooms(user.id)) {
    const stored = await roomOnDevice(user.id, id);
    // Rooms that were opened meanwhile send their messages themselves.
    if (!stored || recentRoom(user.id, id)) continue;
    const room = openRoom({ user, id, surroundings: { toast, setParameters() {} } });
    room.loading.set(false);
    room.snapshot.set(stored);
    sendWaiting(room);
  }
}
