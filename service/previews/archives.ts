import { createReadStream } from 'node:fs';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { dirname, extname } from 'node:path';
import { PassThrough } from 'node:stream';
import { buffer } from 'node:stream/consumers';
import { pipeline } from 'node:stream/promises';
import { createGunzip } from 'node:zlib';
import { unzipSync } from 'fflate';
import { extract } from 'tar-stream';
import { decoderFor } from '@/lib/decodeText';

const MOST_ENTRIES = 5000;
const LARGEST_ENTRY = 64 * 1024 * 1024;
const GZIP = Buffer.of(0x1f, 0x8b);

type Entry = { path: string; size: number; dir: boolean; modified: string | null; encrypted: boolean };

function zipEntries(bytes: Buffer): Entry[] {
  const end = bytes.lastIndexOf(Buffer.from('PK\x05\x06', 'latin1'));
  if (end < 0) throw new Error('No zip');
  const entries: (Omit<Entry, 'path' | 'dir'> & { name: Buffer; isUnicode: boolean })[] = [];
  let at = bytes.readUInt32LE(end + 16);
  for (let left = bytes.readUInt16LE(end + 10); left > 0; left -= 1) {
    if (bytes.readUInt32LE(at) !== 0x02014b50) throw new Error('No zip entry');
    const [nameLength, extraLength, commentLength] = [28, 30, 32].map((place) =>
      bytes.readUInt16LE(at + place),
    ) as [number, number, number];
    const flags = bytes.readUInt16LE(at + 8);
    const [time, date] = [bytes.readUInt16LE(at + 12), bytes.readUInt16LE(at + 14)];
    const day = [1980 + (date >> 9), (date >> 5) & 15, date & 31];
    const clock = [time >> 11, (time >> 5) & 63];
    const written = (numbers: number[], sign: string) =>
      numbers.map((number) => String(number).padStart(2, '0')).join(sign);
    entries.push({
      name: bytes.subarray(at + 46, at + 46 + nameLength),
      isUnicode: (flags & 0x800) !== 0,
      size: bytes.readUInt32LE(at + 24),
      modified: date ? `${written(day, '-')}T${written(clock, ':')}:00` : null,
      encrypted: (flags & 1) === 1,
    });
    at += 46 + nameLength + extraLength + commentLength;
  }
  // Older programs write names in the system's encoding without naming it: it is guessed from all names
  // together.
  const unmarked = entries.flatMap(({ name, isUnicode }) => (isUnicode ? [] : [name, Buffer.from('/')]));
  const decode = decoderFor(Buffer.concat(unmarked));
  return entries.map(({ name, isUnicode, ...entry }) => {
    const path = isUnicode ? name.toString('utf8') : decode(name);
    return { ...entry, path, dir: path.endsWith('/') };
  });
}

async function readTar(path: string, take: (entry: Entry, content: AsyncIterable<unknown>) => Promise<void>) {
  const reader = extract();
  const done = (async () => {
    for await (const part of reader) {
      const { name, size = 0, type, mtime } = part.header;
      const modified = mtime?.toISOString() ?? null;
      await take({ path: name, size, dir: type === 'directory', modified, encrypted: false }, part);
      part.resume();
    }
  })();
  const isPacked = (await readFile(path)).subarray(0, 2).equals(GZIP);
  await Promise.all([
    pipeline(createReadStream(path), isPacked ? createGunzip() : new PassThrough(), reader),
    done,
  ]);
}

const isZip = (name: string) => extname(name).toLowerCase() === '.zip';

async function entriesOf(path: string, name: string): Promise<Entry[]> {
  if (isZip(name)) return zipEntries(await readFile(path));
  const entries: Entry[] = [];
  await readTar(path, async (entry) => void entries.push(entry));
  return entries;
}

export async function listArchive(path: string, name: string) {
  const all = await entriesOf(path, name);
  const files = all.filter((entry) => !entry.dir);
  return {
    entries: all.slice(0, MOST_ENTRIES),
    total: all.length,
    truncated: all.length > MOST_ENTRIES,
    files: files.length,
    bytes: files.reduce((sum, { size }) => sum + size, 0),
  };
}

async function memberBytes(path: string, name: string, member: string): Promise<Uint8Array | undefined> {
  if (!isZip(name)) {
    let found: Buffer | undefined;
    await readTar(path, async (entry, content) => {
      if (entry.path === member && entry.size <= LARGEST_ENTRY) found = await buffer(content);
    });
    return found;
  }
  const bytes = await readFile(path);
  const entries = zipEntries(bytes);
  const index = entries.findLastIndex((entry) => entry.path === member);
  if (!entries[index] || entries[index].encrypted) return undefined;
  // Found by position, since the library decodes old names differently.
  let place = 0;
  const filter = ({ originalSize }: { originalSize: number }) =>
    place++ === index && originalSize <= LARGEST_ENTRY;
  return Object.values(unzipSync(bytes, { filter }))[0];
}

export async function unpackMember(path: string, name: string, member: string, place: string) {
  const bytes = await memberBytes(path, name, member);
  if (!bytes) return false;
  await mkdir(dirname(place), { recursive: true });
  // Written beside and renamed, so that an interruption leaves no partial file.
  await writeFile(`${place}.part`, bytes);
  await rename(`${place}.part`, place);
  return true;
}
