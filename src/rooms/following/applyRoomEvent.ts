import { type RoomEvent, roomMessage } from '@/api/records/room';
import { announce } from '@/platform/screen/announce';
import { appState } from '@/platform/system/appState';
import { isOnServer } from '@/rooms/messages/deliveries';
import { messageName } from '@/rooms/messages/messageBody';
import { msgSenderName } from '@/rooms/messages/roomNames';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { changeMessages, changeRoom, isCurrent, type OpenRoom } from '@/rooms/open-room/openRoom';
import { clearFocusTarget, load } from '@/rooms/open-room/roomHistory';
import { searchAgain } from '@/rooms/search/roomSearch';

function putMessage(room: OpenRoom, received: RoomMessage) {
  const sender = received.user_id ?? received.sender_user_id ?? null;
  const message = { ...received, user_id: sender, mine: sender === room.user.id };
  const isNew = !room.snapshot.get().messages.some(({ id }) => id === message.id);
  if (isNew && !message.mine && room.isFocused.get()) {
    announce(`${msgSenderName(room, message)}: ${messageName(message)}`);
  }
  const snapshot = room.snapshot.get();
  const { messages } = snapshot;
  const place = messages.findIndex(({ id }) => id === message.id);
  room.liveIds.add(message.id);
  room.snapshot.set({
    ...snapshot,
    messages:
      place < 0 ? [...messages, message] : messages.map((known, at) => (at === place ? message : known)),
  });
}

export function dropMessages(room: OpenRoom, ids: ReadonlySet<string>) {
  const target = room.focusTarget.get();
  if (target && ids.has(target.id)) clearFocusTarget(room);
  changeMessages(room, (messages) => messages.filter(({ id }) => !ids.has(id)));
  searchAgain(room);
}

export function emptyHistory(room: OpenRoom) {
  clearFocusTarget(room);
  changeRoom(room, {
    has_more: false,
    before_cursor: null,
    messages: room.snapshot.get().messages.filter((message) => !isOnServer(message)),
  });
  searchAgain(room);
}

export function applyRoomEvent(room: OpenRoom, event: RoomEvent) {
  const isOfRoom = !event.room_id || event.room_id === room.id;
  if (!isOfRoom || !isCurrent(room) || appState.current() === 'background') return;
  if (event.type === 'relation_changed' && event.can_send === false) changeRoom(room, { can_send: false });
  if (event.type === 'history_cleared') emptyHistory(room);
  if (event.type === 'messages_hidden') dropMessages(room, new Set(event.message_ids ?? []));
  if (event.type === 'message') {
    const message = event.message ?? roomMessage(event);
    if (message && typeof message.content === 'string') putMessage(room, message);
  }
  void load(room);
}
