import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import type { OpenRoom } from '@/rooms/open-room/openRoom';
import { ROOM_COPY } from '@/rooms/roomCopy';
import type { RoomMessage, RoomSnapshot } from './roomRecords';

/** The other one of the two. */
export const contactOf = ({ members }: RoomSnapshot) => members?.others?.[0] ?? null;

export const roomTitle = ({ snapshot, title }: OpenRoom): string =>
  snapshot.get().title || contactOf(snapshot.get())?.name || title || copyNow(ROOM_COPY).friend;

export const headerName = (room: OpenRoom): string => contactOf(room.snapshot.get())?.name || roomTitle(room);

export const msgSenderName = (room: OpenRoom, { name, mine }: RoomMessage): string =>
  name || (mine ? '' : roomTitle(room));

export const senderOrMe = (room: OpenRoom, message: RoomMessage): string =>
  message.mine ? t('common.me') : msgSenderName(room, message);
