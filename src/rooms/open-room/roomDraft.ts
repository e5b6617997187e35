import { forgetComposerDraft, keepComposerDraft, readComposerDraft } from '@/composer/drafts/composerDrafts';
import { type Draft, emptyDraft, isEmpty } from '@/composer/drafts/draft';
import { randomUuid } from '@/platform/system/random';
import { roomDeliveryId } from '@/rooms/messages/deliveries';
import { holdUpdate } from '@/update/calm/holds';
import type { OpenRoom } from './openRoom';

/** Rooms and chats keep their drafts in one place, and count their ids apart. */
const keyOf = (roomId: string) => `room:${roomId}`;

/** The message goes out under the id of its draft: so a draft that was sent is known again. */
export const newDraft = (): Draft => ({ ...emptyDraft(), id: randomUuid() });

export const draftAtOpening = (userId: string, roomId: string): Draft =>
  readComposerDraft(userId, keyOf(roomId)) ?? newDraft();

export function changeRoomDraft(room: OpenRoom, change: Partial<Draft>) {
  room.draft.set({ ...room.draft.get(), ...change });
}

/** The app ended between the sending of a message and the removal of its draft. */
export function forgetSentDraft(room: OpenRoom) {
  const { leftDraft } = room;
  room.leftDraft = null;
  if (!leftDraft || isEmpty(leftDraft)) return;
  const sentAs = roomDeliveryId(room.user.id, leftDraft.id);
  if (!room.snapshot.get().messages.some(({ id }) => id === sentAs)) return;
  const draft = room.draft.get();
  if (draft === leftDraft) room.draft.set(newDraft());
  // Somebody writes on in it already: that is a message of its own.
  else if (draft.id === leftDraft.id) changeRoomDraft(room, { id: randomUuid() });
}

/** Keeps what stands in the composer at every change, and the app as it is until that is sent. */
export function keepRoomDraft(room: OpenRoom): () => void {
  const key = keyOf(room.id);
  const keep = () => {
    const draft = room.draft.get();
    if (isEmpty(draft)) forgetComposerDraft(room.user.id, key);
    else keepComposerDraft(room.user.id, key, draft);
  };
  const hold = () => holdUpdate(key, !isEmpty(room.draft.get()) || room.delivering.get());
  hold();
  const stops = [room.draft.subscribe(keep), room.draft.subscribe(hold), room.delivering.subscribe(hold)];
  return () => {
    for (const stop of stops) stop();
    holdUpdate(key, false);
  };
}
