import { createContext, use } from 'react';
import type { OpenRoom } from './open-room/openRoom';

export const RoomContext = createContext<OpenRoom | null>(null);

/** The room object stays the same. To follow its state, views call `use` on its stores. */
export function useRoom(): OpenRoom {
  const room = use(RoomContext);
  if (!room) throw new Error('useRoom must be used within a room');
  return room;
}
