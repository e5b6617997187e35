import type { FilePart, ReadableFile } from '@/platform/files/rebuildFile';
import { type PartsOf, textAt } from './fileParts';

type Box = { type: string; from: number; to: number };

/** Reads numbers of any length, one after the other. Fails behind the end: what says how many follow may be damaged. */
function numbersFrom(bytes: Uint8Array, from: number) {
  let at = from;
  return (length: number): number => {
    if (at + length > bytes.length) throw new Error('The picture is damaged');
    let value = 0;
    for (const end = at + length; at < end; at += 1) value = value * 256 + (bytes[at] ?? 0);
    return value;
  };
}

/** The box that begins there; its content lies between `from` and `to`. */
function boxAt(bytes: Uint8Array, at: number, end: number): Box {
  const next = numbersFrom(bytes, at);
  const short = next(4);
  const type = textAt(bytes, at + 4, 4);
  next(4);
  const length = short === 1 ? next(8) : short || end - at;
  return { type, from: at + (short === 1 ? 16 : 8), to: at + Math.max(length, 8) };
}

function boxesIn(bytes: Uint8Array, { from, to }: Pick<Box, 'from' | 'to'>): Box[] {
  const boxes: Box[] = [];
  for (let at = from; at + 8 <= to; at = boxes.at(-1)?.to ?? to) boxes.push(boxAt(bytes, at, to));
  return boxes;
}

/** The ids of what is said about the picture. */
function tracesIn(bytes: Uint8Array, list: Box): ReadonlySet<number> {
  const isLong = bytes[list.from] !== 0;
  const ids = boxesIn(bytes, { from: list.from + (isLong ? 8 : 6), to: list.to }).flatMap(({ from }) => {
    const next = numbersFrom(bytes, from);
    const version = next(1);
    next(3);
    const id = next(version === 3 ? 4 : 2);
    next(2);
    const kind = String.fromCharCode(next(1), next(1), next(1), next(1));
    return kind === 'Exif' || kind === 'mime' ? [id] : [];
  });
  return new Set(ids);
}

/** Where these items lie in the file. */
function placesOf(ids: ReadonlySet<number>, bytes: Uint8Array, list: Box, dataStart: number) {
  const next = numbersFrom(bytes, list.from);
  const version = next(1);
  next(3);
  const sizes = next(2);
  const [offsetSize, lengthSize, baseSize, indexSize] = [12, 8, 4, 0].map((shift) => (sizes >> shift) & 15);
  const places: { from: number; to: number }[] = [];
  for (let left = next(version < 2 ? 2 : 4); left > 0; left -= 1) {
    const id = next(version < 2 ? 2 : 4);
    const isInside = version > 0 && (next(2) & 15) === 1;
    next(2);
    const base = next(baseSize ?? 0) + (isInside ? dataStart : 0);
    for (let extents = next(2); extents > 0; extents -= 1) {
      if (version > 0) next(indexSize ?? 0);
      const from = base + next(offsetSize ?? 0);
      const to = from + next(lengthSize ?? 0);
      if (ids.has(id)) places.push({ from, to });
    }
  }
  return places.sort((one, other) => one.from - other.from);
}

async function topBox({ read, size }: ReadableFile, wanted: string): Promise<Box | null> {
  for (let at = 0; at + 8 <= size; ) {
    const { type, from, to } = boxAt(await read(at, 16), 0, size - at);
    if (type === wanted) return { type, from: at + from, to: at + to };
    at += to;
  }
  return null;
}

/** Everything has its place in the file, so what goes leaves blanks behind. These pictures turn without Exif data. */
export const heifParts: PartsOf = async (file) => {
  const about = await topBox(file, 'meta');
  const bytes = about && (await file.read(about.from, about.to - about.from));
  const boxes = bytes ? boxesIn(bytes, { from: 4, to: bytes.length }) : [];
  const box = (type: string) => boxes.find((one) => one.type === type);
  const [items, list] = [box('iinf'), box('iloc')];
  if (!bytes || !items || !list) return [{ from: 0, to: file.size }];
  const places = placesOf(tracesIn(bytes, items), bytes, list, about.from + (box('idat')?.from ?? 0));
  const parts: FilePart[] = [];
  let at = 0;
  for (const { from, to } of places) {
    if (from < at || to > file.size) continue;
    parts.push({ from: at, to: from }, new Uint8Array(to - from));
    at = to;
  }
  return [...parts, { from: at, to: file.size }];
};
