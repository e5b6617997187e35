import { queryOptions, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { api } from '@/api/api';
import type { Friend } from '@/api/endpoints/people/friends';
import type { ThreadItem } from '@/api/records/threads';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { MAX_WINDOW } from '@/conversations/threads/threadsWindow';

const isRoom = ({ kind }: ThreadItem) => kind === 'room';

const allRoomsQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['friends', ownerId, 'rooms'],
    queryFn: async ({ signal }) =>
      (await api.getThreads(MAX_WINDOW, { ownerId, signal })).threads.filter(isRoom),
  });

/** The list of chats holds only the newest ones, so rooms that were quiet for long are read separately. */
export function useFriendRooms(
  ownerId: string,
  friends: readonly Friend[] | null | undefined,
): readonly ThreadItem[] {
  const { data: page } = useQuery(threadsQuery);
  const listed = useMemo(() => page?.threads.filter(isRoom) ?? [], [page]);
  const ids = new Set(listed.map(({ id }) => String(id)));
  const lacksRooms = friends?.some(({ room_id }) => room_id && !ids.has(room_id)) === true;
  const { data: all } = useQuery({
    ...allRoomsQuery(ownerId),
    enabled: page?.has_more === true && lacksRooms,
  });
  // A room can be in both lists. The last one counts, because the list of chats is newer.
  return useMemo(() => [...(all ?? []), ...listed], [all, listed]);
}
