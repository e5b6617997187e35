import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { subscribeRoom } from '@/api/endpoints/people/roomEvents';
import { subscribeStagedRetry } from '@/composer/uploads/uploadRetries';
import { setNotificationView } from '@/navigation/visibleConversations';
import { appState } from '@/platform/system/appState';
import { randomUuid } from '@/platform/system/random';
import { mergeRoomDeliveries } from '@/rooms/messages/deliveries';
import { catchUpWithOtherScreens, storeRoom } from '@/rooms/open-room/keepRoom';
import { createOpenRoom, isCurrent, type OpenRoom, type RoomOpening } from '@/rooms/open-room/openRoom';
import { roomOnDevice } from '@/rooms/open-room/roomCaches';
import { keepRoomDraft } from '@/rooms/open-room/roomDraft';
import { load } from '@/rooms/open-room/roomHistory';
import { firstToShow } from '@/rooms/open-room/shownMessages';
import { closeSearch } from '@/rooms/search/roomSearch';
import { exitSelecting } from '@/rooms/selection/roomSelection';
import { sendWaiting } from '@/rooms/sending/sendMessage';
import { receiveLostPick, retryPassing, uploadWaiting } from '@/rooms/sending/stagedFiles';
import { dropArrivedTakes } from '@/rooms/sending/voiceTakes';
import { applyRoomEvent } from './applyRoomEvent';
import { dropDeletedElsewhere } from './dropDeleted';

const POLL_MS = 15_000;

/** Every change is written to the device, also a response that arrives after the user has left the room. */
export function openRoom(opening: RoomOpening): OpenRoom {
  const room = createOpenRoom(opening);
  room.snapshot.subscribe(() => void storeRoom(room));
  dropArrivedTakes(room);
  return room;
}

async function begin(room: OpenRoom) {
  if (room.loading.get()) {
    const { changes } = room;
    const kept = await roomOnDevice(room.user.id, room.id);
    if (kept && isCurrent(room)) {
      const shown = room.snapshot.get();
      const isNewest = room.loading.get() && room.changes === changes && !room.liveIds.size;
      const [history, other] = isNewest ? [kept, shown] : [shown, kept];
      // Unsent messages exist nowhere else, so both the shown and the stored ones are kept.
      const messages = mergeRoomDeliveries(history.messages, other.messages, room.user.id, room.id);
      if (isNewest) {
        room.loading.set(false);
        room.firstShown.set(firstToShow(messages));
      }
      room.snapshot.set({ ...history, messages });
    }
  }
  sendWaiting(room);
  await load(room);
}

export function enterRoom(room: OpenRoom): () => void {
  room.isFocused.set(true);
  catchUpWithOtherScreens(room);
  const view = `room-${randomUuid()}`;
  setNotificationView(view, room.user.id, `room:${room.id}`, true);
  void begin(room).then(() => {
    dropDeletedElsewhere(room);
    void receiveLostPick(room);
  });
  void uploadWaiting(room);
  const stream = subscribeRoom(room.id, (event) => applyRoomEvent(room, event));
  const poll = setInterval(() => void load(room), POLL_MS);
  const stops = [
    subscribeNetworkReconnect(() => void load(room)),
    appState.subscribe((phase) => phase === 'active' && void load(room)),
    keepRoomDraft(room),
    subscribeStagedRetry(() => void retryPassing(room)),
    // Uploads stop when the friendship ends, and continue if it is renewed.
    room.snapshot.subscribe(() => void uploadWaiting(room)),
  ];
  return () => {
    room.isFocused.set(false);
    room.sheet.set(null);
    exitSelecting(room);
    closeSearch(room);
    setNotificationView(view, room.user.id, `room:${room.id}`, false);
    stream.abort();
    clearInterval(poll);
    for (const stop of stops) stop();
  };
}
