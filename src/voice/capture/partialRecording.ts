import { toBase64 } from '@/lib/base64';
import { createQueue } from '@/lib/queue';
import { appendToFile } from '@/platform/files/appendToFile';
import { removeFile, writeBase64 } from '@/platform/files/fileSystem';
import { KEPT_RECORDINGS } from '@/platform/files/pickedCopies';
import { joinBytes, newTakeUri, wavOf } from './takeFiles';

/** Half a second of sound. */
const PIECE_BYTES = 16_000;

/** Stores the URI of an unfinished recording. Returns the function that removes the URI. */
export type NoteRecording = (uri: string) => () => void;

/**
 * Writes the recording to the device while the user is speaking, because the system may end the app before
 * the user has finished.
 */
export function partialRecording(noteRecording: NoteRecording) {
  const uri = newTakeUri(KEPT_RECORDINGS);
  const runInTurn = createQueue();
  let unwritten: Uint8Array[] = [];
  let unwrittenBytes = 0;
  let removeNote: (() => void) | null = null;
  let hasEnded = false;

  async function write(piece: Uint8Array) {
    if (hasEnded) return;
    if (!removeNote) {
      // The header gives the length of this piece only. It is corrected when the recording is read.
      await writeBase64(uri, toBase64(wavOf(piece)));
      removeNote = noteRecording(uri);
      return;
    }
    const pieceFile = `${uri}.next`;
    await writeBase64(pieceFile, toBase64(piece));
    await appendToFile(pieceFile, uri);
  }

  return {
    add(pcm: Uint8Array) {
      unwritten.push(pcm);
      unwrittenBytes += pcm.length;
      if (unwrittenBytes < PIECE_BYTES) return;
      const piece = joinBytes(unwritten);
      [unwritten, unwrittenBytes] = [[], 0];
      // After a failed write, later pieces would leave a gap in the sound.
      runInTurn(() => write(piece)).catch(() => {
        hasEnded = true;
      });
    },
    end() {
      hasEnded = true;
      void runInTurn(async () => {
        if (!removeNote) return;
        removeNote();
        await Promise.allSettled([uri, `${uri}.next`].map(removeFile));
      });
    },
  };
}
