import { createContext, use } from 'react';
import type { OpenRoom } from './open-room/openRoom';

export const RoomContext = createContext<OpenRoom | null>(null);

/** The room on whose screen a view stands. It is always the same object: read its values with their `use`. */
export function useRoom(): OpenRoom {
  const room = use(RoomContext);
  if (!room) throw new Error('useRoom must be used within a room');
  return room;
}
