/*
 * Brings live events into the open room. An event first has to pass the checks for room and
 * visibility, then its type decides how the snapshot is changed at once, and finally the room is
 * loaded again. Removing messages also clears a focus target that would point to nothing and
 * repeats the search, so that its results match what is left.
 */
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

function addOrReplaceMessage(room: OpenRoom, received: RoomMessage) {
  // The sender may arrive in either of two fields. `mine` is worked out here from the sender and
  // the room's user, not taken from the event.
  const sender = received.user_id ?? received.sender_user_id ?? null;
  const message = { ...received, user_id: sender, mine: sender === room.user.id };
  const snapshot = room.snapshot.get();
  const { messages } = snapshot;
  const isNew = !messages.some(({ id }) => id === message.id);
  // Read out only for a new message from someone else in a focused room, so an update of a known
  // message isn't announced again.
  if (isNew && !message.mine && room.isFocused.get()) {
    announce(`${msgSenderName(room, message)}: ${messageName(message)}`);
  }
  room.liveIds.add(message.id);
  // A new message goes to the end, and a known one is replaced where it stands: an update of b in
  // a, b, c keeps the order.
  room.snapshot.set({
    ...snapshot,
    messages: isNew
      ? [...messages, message]
      : messages.map((known) => (known.id === message.id ? message : known)),
  });
}

export function dropMessages(room: OpenRoom, ids: ReadonlySet<string>) {
  const target = room.focusTarget.get();
  // A target that isn't among the dropped messages is kept.
  if (target && ids.has(target.id)) clearFocusTarget(room);
  changeMessages(room, (messages) => messages.filter(({ id }) => !ids.has(id)));
  searchAgain(room);
}

/** After the history was cleared, only the user's own messages remain that the server doesn't have yet. */
export function dropSavedMessages(room: OpenRoom) {
  clearFocusTarget(room);
  // Without a cursor and with `has_more` false, the snapshot no longer points to older pages,
  // which were cleared too.
  changeRoom(room, {
    has_more: false,
    before_cursor: null,
    messages: room.snapshot.get().messages.filter((message) => !isOnServer(message)),
  });
  searchAgain(room);
}

/** Ignores events while the room isn't on screen: it is loaded again when the user returns. */
export function applyRoomEvent(room: OpenRoom, event: RoomEvent) {
  // An event that names no room counts as meant for this one.
  const isForThisRoom = !event.room_id || event.room_id === room.id;
  if (!isForThisRoom || !isCurrent(room) || appState.current() === 'background') return;
  // Only the loss of the right to send is applied directly.
  if (event.type === 'relation_changed' && event.can_send === false) changeRoom(room, { can_send: false });
  if (event.type === 'history_cleared') dropSavedMessages(room);
  if (event.type === 'messages_hidden') dropMessages(room, new Set(event.message_ids ?? []));
  if (event.type === 'message') {
    // Some events contain the message, others are the message.
    const message = event.message ?? roomMessage(event);
    if (message && typeof message.content === 'string') addOrReplaceMessage(room, message);
  }
  // Runs for every event that passed the checks, also for types without a branch above. The caller
  // doesn't wait for it.
  void load(room);
}
