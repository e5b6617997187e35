import { createReadStream } from 'node:fs';
import { Unzip, UnzipInflate } from 'fflate';

const MOST_BYTES = 50 * 1024 * 1024;

/** Office files are zips, and a small one may expand enormously. Throws for these. */
export async function assertUnpackable(path: string): Promise<void> {
  let left = MOST_BYTES;
  const reader = new Unzip((entry) => {
    entry.ondata = (error, part) => {
      if (error) throw error;
      left -= part.length;
      if (left < 0) throw new Error('It holds too much');
    };
    entry.start();
  });
  reader.register(UnzipInflate);
  for await (const part of createReadStream(path)) reader.push(part);
}
