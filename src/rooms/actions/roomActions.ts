import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { deleteRecording } from '@/cache/roomRecordings';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { copyNow } from '@/i18n/useCopy';
import { whileMarked } from '@/lib/whileMarked';
import { refetchFriendships } from '@/people/friendQueries';
import { dropMessages, dropSavedMessages } from '@/rooms/following/applyRoomEvent';
import { isOnServer } from '@/rooms/messages/deliveries';
import { contactOf, headerName } from '@/rooms/messages/roomNames';
import { changeRoom, isOwnerSignedIn, messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';
import { load } from '@/rooms/open-room/roomHistory';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { exitSelecting } from '@/rooms/selection/roomSelection';

/** If the user has left the room, the message names it. */
function showFailure(room: OpenRoom) {
  const { failed } = copyNow(ROOM_COPY);
  if (room.isFocused.get()) room.surroundings.toast.show(failed, 'error');
  else room.surroundings.toast.errorAsWritten(`${headerName(room)}: ${failed}`);
}

/** Shows an error if the server doesn't confirm the request. */
async function runAction(
  room: OpenRoom,
  request: () => Promise<unknown>,
  onSuccess: () => void,
): Promise<void> {
  const isDone = await request().then(
    () => true,
    () => false,
  );
  if (!isOwnerSignedIn(room)) return;
  if (isDone) onSuccess();
  else showFailure(room);
}

const refreshThreads = () => void queryClient.invalidateQueries({ queryKey: threadsQuery.queryKey });

export const savePin = (room: OpenRoom, pinned: boolean): Promise<void> =>
  runAction(
    room,
    () => api.setRoomPinned(room.id, pinned, { ownerId: room.user.id }),
    () => {
      const { members } = room.snapshot.get();
      changeRoom(room, { members: { ...members, me: { ...members?.me, pinned } } });
      refreshThreads();
    },
  );

/** Clears the history for this user only; the friend keeps a copy. */
export const clearHistory = (room: OpenRoom): Promise<void> =>
  runAction(
    room,
    () => {
      const saved = room.snapshot.get().messages.filter(isOnServer);
      return whileMarked(
        room.deletingIds,
        saved.map(({ id }) => id),
        () => api.clearRoomHistory(room.id, { ownerId: room.user.id }),
      );
    },
    () => {
      dropSavedMessages(room);
      void load(room);
    },
  );

export async function endFriendship(room: OpenRoom): Promise<void> {
  const contact = contactOf(room.snapshot.get());
  const options = { ownerId: room.user.id };
  const lists = await api.listFriends(options).catch(() => null);
  if (!isOwnerSignedIn(room)) return;
  if (!lists) return showFailure(room);
  const friend = lists.friends?.find(({ user_id }) => user_id === contact?.user_id);
  // The friendship has already ended elsewhere, so the room is loaded again.
  if (!friend) return load(room);
  await runAction(
    room,
    () => api.removeFriend(friend.friendship_id, options),
    () => {
      changeRoom(room, { can_send: false });
      void refetchFriendships();
      void load(room);
    },
  );
}

/** Deletes messages for this user only. Unsent messages exist only on this device, so the server isn't asked. */
export async function deleteMessages(room: OpenRoom, ids: readonly string[]): Promise<void> {
  const savedIds = ids.filter((id) => {
    const message = messageIn(room, id);
    return !message || isOnServer(message);
  });
  const recordings = ids.flatMap((id) => messageIn(room, id)?.delivery?.voice ?? []);
  try {
    if (savedIds.length) {
      const hide = () => api.hideRoomMessages(room.id, savedIds, { ownerId: room.user.id });
      await whileMarked(room.deletingIds, savedIds, hide);
    }
  } catch {
    if (isOwnerSignedIn(room)) showFailure(room);
    return;
  }
  if (!isOwnerSignedIn(room)) return;
  dropMessages(room, new Set(ids));
  for (const recording of recordings) void deleteRecording(recording);
  exitSelecting(room);
  void load(room);
}
