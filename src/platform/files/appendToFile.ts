/*
 * Appends a file block by block, so that a large source is never in memory as a whole.
 */
import { File, FileMode } from 'expo-file-system';
import { pause } from '@/lib/pause';

const BLOCK_BYTES = 512 * 1024;

export async function appendToFile(from: string, to: string): Promise<void> {
  const source = new File(from).open(FileMode.ReadOnly);
  try {
    const target = new File(to).open(FileMode.Append);
    try {
      // The last block holds the rest: 1,200,000 bytes are copied as 524,288, 524,288 and 151,424.
      for (let remainingBytes = source.size ?? 0; remainingBytes > 0; remainingBytes -= BLOCK_BYTES) {
        target.writeBytes(source.readBytes(Math.min(remainingBytes, BLOCK_BYTES)));
        // Each block is copied synchronously; the pause lets the screen redraw.
        await pause(0);
      }
    } finally {
      target.close();
    }
  } finally {
    source.close();
  }
}
