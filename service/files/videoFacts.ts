import { closeSync, openSync, readSync } from 'node:fs';

type VideoFacts = { width: number; height: number; duration: number };

/** Real films have a few boxes; a small malicious file can have millions. */
const MOST_BOXES = 10_000;

type Box = { type: string; start: number; end: number };

/** Size and duration of an MP4 from its header, or null. */
export function videoFacts(path: string): VideoFacts | null {
  const file = openSync(path, 'r');
  const read = (position: number, length: number) => {
    const bytes = Buffer.alloc(length);
    return readSync(file, bytes, 0, length, position) === length ? bytes : null;
  };
  const boxesIn = (start: number, end: number): Box[] => {
    const boxes: Box[] = [];
    for (let at = start; at + 8 <= end && boxes.length < MOST_BOXES; ) {
      const head = read(at, 8);
      const size = head?.readUInt32BE(0) ?? 0;
      if (!head || size < 8) break;
      boxes.push({ type: head.toString('latin1', 4, 8), start: at + 8, end: at + size });
      at += size;
    }
    return boxes;
  };

  try {
    const movie = boxesIn(0, Number.MAX_SAFE_INTEGER).find((box) => box.type === 'moov');
    if (!movie) return null;
    const parts = boxesIn(movie.start, movie.end);
    const header = parts.find((box) => box.type === 'mvhd');
    const clock = header && read(header.start, 32);
    if (!clock) return null;
    const long = clock[0] === 1;
    const ticks = clock.readUInt32BE(long ? 20 : 12);
    const length = long ? Number(clock.readBigUInt64BE(24)) : clock.readUInt32BE(16);

    for (const track of parts.filter((box) => box.type === 'trak')) {
      const facts = boxesIn(track.start, track.end).find((box) => box.type === 'tkhd');
      // The track header ends with a rotation matrix and the size in 16.16 fixed point.
      const shape = facts && read(facts.end - 44, 44);
      const width = (shape?.readUInt32BE(36) ?? 0) >>> 16;
      const height = (shape?.readUInt32BE(40) ?? 0) >>> 16;
      const isUpright = shape?.readInt32BE(0) !== 0;
      const size = isUpright ? { width, height } : { width: height, height: width };
      if (width && height) return { ...size, duration: length / ticks };
    }
    return null;
  } finally {
    closeSync(file);
  }
}
