/*
 * Covers a recording from upload to clean-up: it becomes an attachment, its id goes into the
 * message text, and the local recording is deleted once its message is on the server. The clean-up
 * watches the room's snapshot and is not called by the upload.
 */
import { api } from '@/api/api';
import { deleteRecording, type RoomVoiceTake, recordingExtension } from '@/cache/roomRecordings';
import { quotePrefix, splitReplyMsg } from '@/render/markup/replyQuote';
import { isOnServer } from '@/rooms/messages/deliveries';
import { voiceBodyOf } from '@/rooms/messages/voiceAndLocation';
import { messageIn, type OpenRoom } from '@/rooms/open-room/openRoom';

/** Uploads a recording. Returns the text of the message that plays it. */
export async function uploadVoiceTake(
  room: { id: string; ownerId: string },
  clientId: string,
  take: RoomVoiceTake,
  content: string,
): Promise<string> {
  const isFromPhone = recordingExtension(take.uri) !== '.wav';
  const file = {
    uri: take.uri,
    name: `voice-${clientId}.${isFromPhone ? 'm4a' : 'wav'}`,
    mime: isFromPhone ? 'audio/mp4' : 'audio/wav',
  };
  const { id } = await api.uploadRoomAttachment(room.id, file, { ownerId: room.ownerId });
  const note = {
    att: id,
    dur: take.durationSec,
    text: take.transcript,
    ...(take.transcriptId && { transcript_id: take.transcriptId }),
  };
  return quotePrefix(splitReplyMsg(content).quote) + voiceBodyOf(note);
}

/** Deletes recordings from the device once the server has their messages. */
export function deleteSentRecordings(room: OpenRoom) {
  const findWaiting = () =>
    room.snapshot.get().messages.filter((message) => message.delivery?.voice && !isOnServer(message));
  // This list dates from before the change being handled. Its messages still hold their delivery
  // with the recording, even if the newer ones have lost it.
  let waiting = findWaiting();
  room.snapshot.subscribe(() => {
    for (const { id, delivery } of waiting) {
      const message = messageIn(room, id);
      if (delivery?.voice && message && isOnServer(message)) void deleteRecording(delivery.voice);
    }
    // Runs after the loop, since a fresh list would no longer contain the messages that just
    // arrived.
    waiting = findWaiting();
  });
}
