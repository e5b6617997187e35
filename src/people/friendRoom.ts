/*
 * Uses the room id already known for a friend, and opens a direct chat through the server if it is
 * missing or empty.
 */
import { api } from '@/api/api';
import type { Friend } from '@/api/endpoints/people/friends';

export const friendRoom = async (
  { user_id, room_id }: Pick<Friend, 'user_id' | 'room_id'>,
  ownerId: string | null,
): Promise<string> => room_id || (await api.openDM(user_id, { ownerId })).room_id;
