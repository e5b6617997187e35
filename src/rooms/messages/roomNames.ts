import { isToldApart, personName } from '@/api/records/people';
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

/** What the friend is called, told apart from the service's own accounts: only the list of chats knows those. */
function friendName({ id, snapshot }: OpenRoom, name: string): string {
  const thread = roomThread(queryClient.getQueryData(threadsQuery.queryKey), id);
  // There friends who are called alike are told apart.
  if (thread?.title && isToldApart(thread.title, name)) return thread.title;
  return personName({ ...contactOf(snapshot.get()), name, official: thread?.official });
}

export function roomTitle(room: OpenRoom): string {
  const { title, members } = room.snapshot.get();
  return (
    friendName(room, title || members?.others?.[0]?.name || '') || room.title || copyNow(ROOM_COPY).friend
  );
}

export const headerName = (room: OpenRoom): string =>
  friendName(room, contactOf(room.snapshot.get())?.name ?? '') || roomTitle(room);

export const msgSenderName = (room: OpenRoom, { name, mine }: RoomMessage): string =>
  mine ? (name ?? '') : friendName(room, name ?? '') || roomTitle(room);

export const senderOrMe = (room: OpenRoom, message: RoomMessage): string =>
  message.mine ? t('common.me') : msgSenderName(room, message);
