import { toggled } from '@/lib/changedCopies';
import { keyboard } from '@/platform/screen/keyboard';
import { readableText } from '@/rooms/messages/messageBody';
import { senderOrMe } from '@/rooms/messages/roomNames';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import type { OpenRoom } from '@/rooms/open-room/openRoom';

export const useSelecting = ({ selectedIds }: OpenRoom): boolean => selectedIds.use((ids) => ids !== null);

/** Messages may go away elsewhere while they are selected. */
export function useSelectedCount({ selectedIds, snapshot }: OpenRoom): number {
  const ids = selectedIds.use();
  return snapshot.use(({ messages }) => (ids ? messages.filter(({ id }) => ids.has(id)).length : 0));
}

/** What is on its way can't be taken back. */
export const isSelectable = ({ delivery }: RoomMessage): boolean => delivery?.status !== 'sending';

export function startSelecting({ selectedIds }: OpenRoom, ids: readonly string[] = []) {
  keyboard.dismiss();
  selectedIds.set(new Set(ids));
}

export function exitSelecting(room: OpenRoom) {
  room.selectedIds.set(null);
  room.shareImage.set(null);
}

export const toggleSelected = ({ selectedIds }: OpenRoom, id: string) =>
  selectedIds.set(toggled(selectedIds.get(), id));

/** Those that are still there, in the order of the room. */
export function selectedMessages({ selectedIds, snapshot }: OpenRoom): readonly RoomMessage[] {
  const ids = selectedIds.get();
  return snapshot.get().messages.filter(({ id }) => ids?.has(id));
}

/** Shows the selected messages as a picture. Cards have no words for it. */
export function shareSelectedAsImage(room: OpenRoom) {
  const heard = room.voiceTexts.get();
  const items = selectedMessages(room).map((message) => ({
    sender: senderOrMe(room, message),
    text: readableText(message, heard.get(message.id)).trim(),
    mine: message.mine ?? false,
  }));
  room.shareImage.set(items.filter(({ text }) => text));
}
