import {
  forgetComposerDraft,
  keepComposerDraft,
  keepLooseDraft,
  readComposerDraft,
  speechDraftName,
} from '@/composer/drafts/composerDrafts';
import { type Draft, emptyDraft, isEmpty } from '@/composer/drafts/draft';
import { randomUuid } from '@/platform/system/random';
import { roomDeliveryId } from '@/rooms/messages/deliveries';
import { holdUpdate } from '@/update/calm/holds';
import type { OpenRoom } from './openRoom';

/** Drafts of rooms and chats share one store, and their ids could be equal. */
const keyOf = (roomId: string) => `room:${roomId}`;

/**
 * A message is sent under the id of its draft. If the app ends before the draft is deleted, the next start
 * recognises the draft as sent.
 */
export const newDraft = (): Draft => ({ ...emptyDraft(), id: randomUuid() });

export const draftAtOpening = (userId: string, roomId: string): Draft =>
  readComposerDraft(userId, keyOf(roomId)) ?? newDraft();

export function changeRoomDraft(room: OpenRoom, change: Partial<Draft>) {
  room.draft.set({ ...room.draft.get(), ...change });
}

/** Removes the draft of a message that was sent just before the app ended. */
export function forgetSentDraft(room: OpenRoom) {
  const { restoredDraft } = room;
  room.restoredDraft = null;
  if (!restoredDraft || isEmpty(restoredDraft)) return;
  const messageId = roomDeliveryId(room.user.id, restoredDraft.id);
  if (!room.snapshot.get().messages.some(({ id }) => id === messageId)) return;
  const draft = room.draft.get();
  if (draft === restoredDraft) room.draft.set(newDraft());
  // The user has already changed the text, so it becomes a message of its own.
  else if (draft.id === restoredDraft.id) changeRoomDraft(room, { id: randomUuid() });
}

/** A room that is gone has no composer: the text and the recording in it get "Not sent" rows in the drawer. */
export function moveDraftToDrawer(room: OpenRoom) {
  const { id, text, files } = room.draft.get();
  keepLooseDraft(room.user.id, { ...emptyDraft(), id, text, files });
  room.draft.set(newDraft());
  const spokenKey = speechDraftName(keyOf(room.id));
  const spoken = readComposerDraft(room.user.id, spokenKey);
  if (!spoken) return;
  // A recording for a friend must not be sent to the assistant without a tap.
  keepLooseDraft(room.user.id, { ...spoken, take: spoken.take && { ...spoken.take, release: 'text' } });
  forgetComposerDraft(room.user.id, spokenKey);
}

/** Stores the draft at every change, and postpones app updates until the draft is sent. */
export function keepRoomDraft(room: OpenRoom): () => void {
  const key = keyOf(room.id);
  const storeDraft = () => {
    const draft = room.draft.get();
    if (isEmpty(draft)) forgetComposerDraft(room.user.id, key);
    else keepComposerDraft(room.user.id, key, draft);
  };
  const holdUpdateWhileUnsent = () => holdUpdate(key, !isEmpty(room.draft.get()) || room.delivering.get());
  holdUpdateWhileUnsent();
  const subscriptions = [
    room.draft.subscribe(storeDraft),
    room.draft.subscribe(holdUpdateWhileUnsent),
    room.delivering.subscribe(holdUpdateWhileUnsent),
  ];
  return () => {
    for (const stop of subscriptions) stop();
    holdUpdate(key, false);
  };
}
