import { useQuery } from '@tanstack/react-query';
import { accountName } from '@/api/records/people';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import type { OpenRoom } from '@/rooms/open-room/openRoom';
import { areFriends, type RoomMessage, type RoomSnapshot } from './roomRecords';
import { roomThread } from './roomThread';

export const contactOf = ({ members }: RoomSnapshot) => members?.others?.[0] ?? null;

export function roomTitle(room: OpenRoom): string {
  const snapshot = room.snapshot.get();
  return snapshot.title || contactOf(snapshot)?.name || room.title || t('friendProfile.friend');
}

export const headerName = (room: OpenRoom): string => contactOf(room.snapshot.get())?.name || roomTitle(room);

/** `subtitle` is drawn below the name. Only the list of chats knows which room is the one with our own team. */
export function useContact(room: OpenRoom) {
  const select = (page: ThreadsPage) => roomThread(page, room.id)?.official;
  const { data: official } = useQuery({ ...threadsQuery, enabled: false, select });
  const contact = room.snapshot.use(contactOf);
  const name = room.snapshot.use(() => headerName(room));
  const isFriend = room.snapshot.use(areFriends) && !official;
  const subtitle = [isFriend && t('friendProfile.friend'), accountName({ ...contact, official })]
    .filter(Boolean)
    .join(' · ');
  return { contact, name, subtitle };
}

export const msgSenderName = (room: OpenRoom, { name, mine }: RoomMessage): string =>
  name || (mine ? '' : roomTitle(room));

export const senderOrMe = (room: OpenRoom, message: RoomMessage): string =>
  message.mine ? t('common.me') : msgSenderName(room, message);
