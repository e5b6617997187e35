import { File, FileMode } from 'expo-file-system';
import { pause } from '@/lib/pause';

const BLOCK_BYTES = 512 * 1024;

export async function appendToFile(from: string, to: string): Promise<void> {
  const source = new File(from).open(FileMode.ReadOnly);
  try {
    const target = new File(to).open(FileMode.Append);
    try {
      for (let left = source.size ?? 0; left > 0; left -= BLOCK_BYTES) {
        target.writeBytes(source.readBytes(Math.min(left, BLOCK_BYTES)));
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
