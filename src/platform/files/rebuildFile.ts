import { File, FileMode } from 'expo-file-system';
import { pause } from '@/lib/pause';
import { writeBase64 } from './fileSystem';

/** A stretch of a file, or bytes that take the place of one. */
export type FilePart = { from: number; to: number } | Uint8Array<ArrayBuffer>;

export type ReadableFile = {
  size: number;
  /** Gives fewer bytes where the file ends. */
  read(from: number, length: number): Promise<Uint8Array<ArrayBuffer>>;
};

const BLOCK_BYTES = 512 * 1024;

/**
 * Writes a file out of parts of another one, never holding more than a block of it in memory. `plan` may say that there
 * is nothing to do: then no file is written. Answers whether one was.
 */
export async function rebuildFile(
  from: string,
  to: string,
  plan: (file: ReadableFile) => Promise<readonly FilePart[] | null>,
): Promise<boolean> {
  const source = new File(from).open(FileMode.ReadOnly);
  try {
    const read = async (start: number, length: number) => {
      // Each block holds up the screen: let it draw in between.
      if (length >= BLOCK_BYTES) await pause(0);
      source.offset = start;
      return source.readBytes(length);
    };
    const parts = await plan({ size: source.size ?? 0, read });
    if (!parts) return false;

    await writeBase64(to, '');
    const target = new File(to).open(FileMode.Append);
    try {
      for (const part of parts) {
        if (part instanceof Uint8Array) target.writeBytes(part);
        else
          for (let at = part.from; at < part.to; at += BLOCK_BYTES)
            target.writeBytes(await read(at, Math.min(BLOCK_BYTES, part.to - at)));
      }
    } finally {
      target.close();
    }
    return true;
  } finally {
    source.close();
  }
}
