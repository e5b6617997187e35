/*
 * Plays the voice note of a room message: the address comes from the room and attachment ids,
 * while the file name comes from the message id, so two messages with one attachment get separate
 * names.
 */
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { path } from '@/api/request/callPaths';
import { CachedVoiceMessage } from '@/render/media/CachedVoiceMessage';
import type { RoomVoiceNote } from '@/rooms/messages/voiceAndLocation';

type CachedRoomVoiceMessageProps = {
  roomId: string;
  messageId: string;
  voice: RoomVoiceNote;
  onLongPress?: () => void;
};

export const CachedRoomVoiceMessage = ({
  roomId,
  messageId,
  voice,
  onLongPress,
}: CachedRoomVoiceMessageProps) => (
  <CachedVoiceMessage
    uri={mediaUrl(path`/api/rooms/${roomId}/attachments/${voice.att}`)}
    name={`voice-${messageId}.m4a`}
    dur={voice.dur}
    colored={false}
    onLongPress={onLongPress}
  />
);
