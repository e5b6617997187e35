import { addressIn } from '@/platform/files/fileAddress';
import {
  documentFolder,
  fileInfo,
  listFolder,
  makeFolder,
  moveFile,
  removeFile,
} from '@/platform/files/fileSystem';
import type { RoomDelivery } from '@/rooms/messages/roomRecords';
import type { VoiceTakeAudio } from '@/voice/capture/voiceCapture';

/** A voice message to a friend. */
export type RoomVoiceTake = NonNullable<RoomDelivery['voice']>;

/**
 * Recordings are made in the cache folder, which Android may empty. They stay in this folder until they are
 * on the server.
 */
const FOLDER = `${documentFolder}duriv-room-voice/`;

export const recordingExtension = (uri: string) => /\.(m4a|caf|mp4)$/i.exec(uri)?.[0].toLowerCase() ?? '.wav';

export async function keepRecording(
  clientId: string,
  uri: string,
  take: VoiceTakeAudio,
): Promise<RoomVoiceTake> {
  const permanentUri = addressIn(FOLDER, clientId + recordingExtension(uri));
  const isMoved = await makeFolder(FOLDER)
    .then(() => moveFile(uri, permanentUri))
    .then(
      () => true,
      () => false,
    );
  return {
    uri: isMoved ? permanentUri : uri,
    durationSec: take.durationSec,
    transcript: take.transcript,
    ...(take.transcriptId && { transcriptId: take.transcriptId }),
  };
}

export async function recordingExists({ uri }: RoomVoiceTake): Promise<boolean> {
  const info = await fileInfo(uri).catch(() => null);
  return info?.exists !== false;
}

export const deleteRecording = ({ uri }: RoomVoiceTake): Promise<void> => removeFile(uri).catch(() => {});

/** `unsentMessages` is JSON, in which the names of recordings are looked up. */
export async function deleteUnusedRecordings(unsentMessages: string): Promise<void> {
  const names = await listFolder(FOLDER).catch(() => []);
  const unused = names.filter((name) => !unsentMessages.includes(name));
  await Promise.allSettled(unused.map((name) => removeFile(FOLDER + name)));
}
