import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { subscribeRoom } from '@/api/endpoints/people/roomEvents';
import { subscribeStagedRetry } from '@/composer/uploads/uploadRetries';
import { setNotificationView } from '@/navigation/visibleConversations';
import { appState } from '@/platform/system/appState';
import { randomUuid } from '@/platform/system/random';
import { mergeRoomDeliveries } from '@/rooms/messages/deliveries';
import { createOpenRoom, isCurrent, type OpenRoom, type RoomOpening } from '@/rooms/open-room/openRoom';
import { roomOnDevice } from '@/rooms/open-room/roomCaches';
import { keepRoomDraft } from '@/rooms/open-room/roomDraft';
import { load } from '@/rooms/open-room/roomHistory';
import { firstToShow } from '@/rooms/open-room/shownMessages';
import { catchUpWithOtherScreens, storeRoom } from '@/rooms/open-room/storeRoom';
import { closeSearch } from '@/rooms/search/roomSearch';
import { exitSelecting } from '@/rooms/selection/roomSelection';
import { sendWaiting } from '@/rooms/sending/sendMessage';
import { receiveLostPick, retryTemporaryFailures, uploadStagedFiles } from '@/rooms/sending/stagedFiles';
import { deleteSentRecordings } from '@/rooms/sending/voiceTakes';
import { applyRoomEvent } from './applyRoomEvent';
import { dropDeletedElsewhere } from './dropDeletedElsewhere';

const POLL_MS = 15_000;

/**
 * Creates the state of a room screen and stores each change on the device, also a response that arrives after
 * the user has left the room.
 */
export function openRoom(opening: RoomOpening): OpenRoom {
  const room = createOpenRoom(opening);
  room.snapshot.subscribe(() => void storeRoom(room));
  deleteSentRecordings(room);
  return room;
}

async function showStoredMessages(room: OpenRoom) {
  const countAtStart = room.changeCount;
  const stored = await roomOnDevice(room.user.id, room.id);
  if (!stored || !isCurrent(room)) return;
  const shown = room.snapshot.get();
  const hasNewerData = !room.loading.get() || room.changeCount !== countAtStart || room.liveIds.size > 0;
  const [history, other] = hasNewerData ? [shown, stored] : [stored, shown];
  // Unsent messages exist nowhere else, so those of the other copy are added.
  const messages = mergeRoomDeliveries(history.messages, other.messages, room.user.id, room.id);
  if (!hasNewerData) {
    room.loading.set(false);
    room.firstShownId.set(firstToShow(messages));
  }
  room.snapshot.set({ ...history, messages });
}

async function showStoredAndLoad(room: OpenRoom) {
  if (room.loading.get()) await showStoredMessages(room);
  sendWaiting(room);
  await load(room);
}

/** Keeps the room up to date while it is on screen. Returns the function that ends this. */
export function enterRoom(room: OpenRoom): () => void {
  room.isFocused.set(true);
  catchUpWithOtherScreens(room);
  const viewId = `room-${randomUuid()}`;
  setNotificationView(viewId, room.user.id, `room:${room.id}`, true);
  void showStoredAndLoad(room).then(() => {
    dropDeletedElsewhere(room);
    void receiveLostPick(room);
  });
  void uploadStagedFiles(room);
  const stream = subscribeRoom(room.id, (event) => applyRoomEvent(room, event));
  const poll = setInterval(() => void load(room), POLL_MS);
  const subscriptions = [
    subscribeNetworkReconnect(() => void load(room)),
    appState.subscribe((phase) => phase === 'active' && void load(room)),
    keepRoomDraft(room),
    subscribeStagedRetry(() => void retryTemporaryFailures(room)),
    // Uploads stop when the friendship ends, and continue if it is renewed.
    room.snapshot.subscribe(() => void uploadStagedFiles(room)),
  ];
  return () => {
    room.isFocused.set(false);
    room.sheet.set(null);
    exitSelecting(room);
    closeSearch(room);
    setNotificationView(viewId, room.user.id, `room:${room.id}`, false);
    stream.abort();
    clearInterval(poll);
    for (const stop of subscriptions) stop();
  };
}
