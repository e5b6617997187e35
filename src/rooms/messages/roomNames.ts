import { useQuery } from '@tanstack/react-query';
import {
  inTwoLines,
  nameButContact,
  nameInSentence,
  namesAmong,
  readsLikeReader,
} from '@/api/records/people';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import type { OpenRoom } from '@/rooms/open-room/openRoom';
import { areFriends, type RoomMessage, type RoomSnapshot } from './roomRecords';
import { roomThread } from './roomThread';

/** The other one of the two. */
export const contactOf = ({ members }: RoomSnapshot) => members?.others?.[0] ?? null;

const nameOfContact = (room: OpenRoom, name: string): string =>
  nameButContact({ ...contactOf(room.snapshot.get()), name });

export function roomTitle(room: OpenRoom): string {
  const snapshot = room.snapshot.get();
  const title = snapshot.title || contactOf(snapshot)?.name || room.title;
  return title ? nameOfContact(room, title) : t('friendProfile.friend');
}

export const headerName = (room: OpenRoom): string =>
  nameOfContact(room, contactOf(room.snapshot.get())?.name || roomTitle(room));

/** For toasts outside of the room. */
export const nameElsewhere = (room: OpenRoom): string =>
  nameInSentence({ ...contactOf(room.snapshot.get()), name: headerName(room) });

/**
 * Whom the user talks to. Below the name stands what they are: a friend may be called "AI Helper". Only the list of chats
 * knows which room is that of the service itself.
 */
export function useContact(room: OpenRoom) {
  const select = (page: ThreadsPage) => roomThread(page, room.id)?.official;
  const { data: official } = useQuery({ ...threadsQuery, enabled: false, select });
  const contact = room.snapshot.use(contactOf);
  const shownName = room.snapshot.use(() => headerName(room));
  const { name, userName } = inTwoLines({ ...contact, name: shownName, official });
  const isFriend = room.snapshot.use(areFriends) && !official;
  const line = [isFriend && t('friendProfile.friend'), userName].filter(Boolean).join(' · ');
  return { contact, name, line };
}

export const msgSenderName = (room: OpenRoom, { name, mine }: RoomMessage): string =>
  mine ? (name ?? '') : nameOfContact(room, name || roomTitle(room));

/** For quotes, in which the reader goes by their name: a friend who is called alike is told apart. */
export function quotedName(room: OpenRoom, message: RoomMessage): string {
  const name = msgSenderName(room, message);
  const contact = { ...contactOf(room.snapshot.get()), name };
  return message.mine ? name : namesAmong([room.user, contact])(contact);
}

export function senderOrMe(room: OpenRoom, message: RoomMessage): string {
  if (message.mine) return t('common.me');
  const name = msgSenderName(room, message);
  return readsLikeReader(name) ? nameElsewhere(room) : name;
}
