import { api } from '@/api/api';
import { getUiLanguage } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { withEntry } from '@/lib/changedCopies';
import type { RoomVoiceNote } from '@/rooms/messages/voiceAndLocation';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { isCurrent, type OpenRoom } from './openRoom';

const show = ({ voiceTexts }: OpenRoom, id: string, text: string | null) =>
  voiceTexts.set(withEntry(voiceTexts.get(), id, text));

/** Shows or hides the transcript of a voice note. The transcript is '' while the server is working on it. */
export async function revealVoiceText(room: OpenRoom, id: string, note: RoomVoiceNote): Promise<void> {
  if (room.voiceTexts.get().has(id)) return show(room, id, null);
  if (note.text.trim()) return show(room, id, note.text);
  show(room, id, '');
  try {
    const { text } = await api.transcribeRoomVoice(room.id, id, getUiLanguage(), { ownerId: room.user.id });
    show(room, id, text || copyNow(ROOM_COPY).sttEmpty);
  } catch {
    show(room, id, null);
    if (isCurrent(room)) room.surroundings.toast.show(copyNow(ROOM_COPY).failed, 'error');
  }
}
