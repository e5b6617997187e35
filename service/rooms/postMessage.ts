/*
 * Stores room messages and announces them to those who have the room or their list of chats open.
 * Nothing here checks whether the sender may write; callers do that beforehand.
 */
import { personRecord } from '../chats/people';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import type { Room, RoomCard, RoomMessage } from './state';

/**
 * Live events and loaded pages share this form. It leaves out whether a message is the reader's
 * own, because one event goes to both people; the page route adds that.
 */
export const messageRecord = ({ state }: Pick<Service, 'state'>, room: Room, message: RoomMessage) => ({
  id: message.id,
  user_id: message.senderId,
  name: personRecord(state, message.senderId).name,
  sender_type: 'user',
  at: message.at,
  content: message.content,
  ...message.card,
  attachments: message.attachments.map(({ id, kind, name, mime }) => ({
    id,
    kind,
    name,
    mime,
    url: `/api/rooms/${room.id}/attachments/${id}`,
  })),
});

/** Adds a message to a room, unread for the others. The room is back in everybody's list. */
export function postMessage(service: Service, room: Room, given: Omit<RoomMessage, 'at'>): RoomMessage {
  const message = { ...given, at: serverTime() };
  room.messages.push(message);
  for (const view of room.views) {
    view.hidden = false;
    if (view.accountId !== message.senderId) view.unread += 1;
  }
  service.roomStreams.send(room, { type: 'message', message: messageRecord(service, room, message) });
  service.feed.send(
    room.views.map((one) => one.accountId),
    { type: 'threads_changed' },
  );
  return message;
}

/**
 * Sends an ordinary message event with the id unchanged, so receivers must replace by id. Unread
 * counts stay as they are.
 */
export function changeCard(service: Service, room: Room, message: RoomMessage, card: RoomCard) {
  message.card = card;
  service.roomStreams.send(room, { type: 'message', message: messageRecord(service, room, message) });
}
