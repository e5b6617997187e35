import { toggled } from '@/lib/changedCopies';
import { keyboard } from '@/platform/screen/keyboard';
import { readableText } from '@/rooms/messages/messageBody';
import { senderOrMe } from '@/rooms/messages/roomNames';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import type { OpenRoom } from '@/rooms/open-room/openRoom';

export const useSelecting = ({ selectedIds }: OpenRoom): boolean => selectedIds.use((ids) => ids !== null);

/** Selected messages may be deleted on another device, so only existing ones count. */
export function useSelectedCount({ selectedIds, snapshot }: OpenRoom): number {
  const ids = selectedIds.use();
  return snapshot.use(({ messages }) => (ids ? messages.filter(({ id }) => ids.has(id)).length : 0));
}

export const isSelectable = ({ delivery }: RoomMessage): boolean => delivery?.status !== 'sending';

/** Opens selection mode with these messages selected. */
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

export function selectedMessages({ selectedIds, snapshot }: OpenRoom): readonly RoomMessage[] {
  const ids = selectedIds.get();
  return snapshot.get().messages.filter(({ id }) => ids?.has(id));
}

export function shareSelectedAsImage(room: OpenRoom) {
  const transcripts = room.voiceTexts.get();
  const items = selectedMessages(room).map((message) => ({
    sender: senderOrMe(room, message),
    text: readableText(message, transcripts.get(message.id)).trim(),
    mine: message.mine ?? false,
  }));
  room.shareImage.set(items.filter(({ text }) => text));
}
