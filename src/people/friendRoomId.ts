import { api } from '@/api/api';
import type { Friend } from '@/api/endpoints/people/friends';

/** Returns the id of the chat with a friend. The server creates the chat if there is none yet. */
export const friendRoomId = async (
  { user_id, room_id }: Pick<Friend, 'user_id' | 'room_id'>,
  ownerId: string | null,
): Promise<string> => room_id || (await api.openDM(user_id, { ownerId })).room_id;
