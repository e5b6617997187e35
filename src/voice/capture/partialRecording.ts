import { toBase64 } from '@/lib/base64';
import { createQueue } from '@/lib/queue';
import { appendToFile } from '@/platform/files/appendToFile';
import { removeFile, writeBase64 } from '@/platform/files/fileSystem';
import { joined, takeFile, wavOf } from './takeFiles';

const PIECE_BYTES = 16_000;

/** Stores the URI of an unfinished recording. Returns the function that removes the URI. */
export type NoteRecording = (uri: string) => () => void;

/**
 * Writes the recording to the device while the user is speaking, because the system may end the app before
 * the user has finished.
 */
export function partialRecording(note: NoteRecording) {
  const uri = takeFile();
  const inTurn = createQueue();
  let waiting: Uint8Array[] = [];
  let length = 0;
  let forget: (() => void) | null = null;
  let isOver = false;

  async function write(piece: Uint8Array) {
    if (isOver) return;
    if (!forget) {
      await writeBase64(uri, toBase64(wavOf(piece)));
      forget = note(uri);
      return;
    }
    const next = `${uri}.next`;
    await writeBase64(next, toBase64(piece));
    await appendToFile(next, uri);
  }

  return {
    add(pcm: Uint8Array) {
      waiting.push(pcm);
      length += pcm.length;
      if (length < PIECE_BYTES) return;
      const piece = joined(waiting);
      [waiting, length] = [[], 0];
      // After a failed write, later pieces would leave a gap in the sound.
      inTurn(() => write(piece)).catch(() => {
        isOver = true;
      });
    },
    end() {
      isOver = true;
      void inTurn(async () => {
        if (!forget) return;
        forget();
        await Promise.allSettled([uri, `${uri}.next`].map(removeFile));
      });
    },
  };
}
