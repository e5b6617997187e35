import { useQuery } from '@tanstack/react-query';
import { isToldApart, personName } from '@/api/records/people';
import { nameAmongThreads } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import type { OpenRoom } from '@/rooms/open-room/openRoom';
import { ROOM_COPY } from '@/rooms/roomCopy';
import type { RoomMessage, RoomSnapshot } from './roomRecords';
import { roomThread } from './roomThread';

/** The other one of the two. */
export const contactOf = ({ members }: RoomSnapshot) => members?.others?.[0] ?? null;

/** What the friend is called, told apart from others and from the service: only the list of chats knows those. */
function friendName({ id, snapshot }: OpenRoom, name: string): string {
  const page = queryClient.getQueryData(threadsQuery.queryKey);
  const thread = roomThread(page, id);
  if (thread?.title && isToldApart(thread.title, name)) return thread.title;
  const contact = contactOf(snapshot.get());
  const own = personName({ ...contact, name, official: thread?.official });
  // Nobody has talked there yet.
  return page && contact && !thread ? nameAmongThreads(page, { ...contact, name: own }) : own;
}

export function roomTitle(room: OpenRoom): string {
  const { title, members } = room.snapshot.get();
  return (
    friendName(room, title || members?.others?.[0]?.name || '') || room.title || copyNow(ROOM_COPY).friend
  );
}

export const headerName = (room: OpenRoom): string =>
  friendName(room, contactOf(room.snapshot.get())?.name ?? '') || roomTitle(room);

/** The same for views, also once the list of chats comes in. */
export function useHeaderName(room: OpenRoom): string {
  useQuery({ ...threadsQuery, enabled: false, select: () => headerName(room) });
  return room.snapshot.use(() => headerName(room));
}

export const msgSenderName = (room: OpenRoom, { name, mine }: RoomMessage): string =>
  mine ? (name ?? '') : friendName(room, name ?? '') || roomTitle(room);

export const senderOrMe = (room: OpenRoom, message: RoomMessage): string =>
  message.mine ? t('common.me') : msgSenderName(room, message);
