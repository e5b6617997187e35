/*
 * Sends a recording to the room's attachments and then writes the message text around the id that
 * comes back, so a failed upload rejects before any text exists.
 */
import { api } from '@/api/api';
import { endingOf, type RoomVoiceTake } from '@/cache/keptTakes';
import { quotePrefix, splitReplyMsg } from '@/chat/messageMarkup';
import { voiceBodyOf } from '@/rooms/messages/voiceAndLocation';

/** Puts the recording on the server. Gives the text of the message that plays it. */
export async function uploadVoiceTake(
  room: { id: string; ownerId: string },
  clientId: string,
  take: RoomVoiceTake,
  content: string,
): Promise<string> {
  // Every ending except .wav counts as the phone format: client id c1 with a take at a.wav gives
  // voice-c1.wav and audio/wav.
  const isPhoneFormat = endingOf(take.uri) !== '.wav';
  const file = {
    uri: take.uri,
    name: `voice-${clientId}.${isPhoneFormat ? 'm4a' : 'wav'}`,
    mime: isPhoneFormat ? 'audio/mp4' : 'audio/wav',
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
