/*
 * Decides where files are on the disk and reads, writes and deletes them there. Below one root
 * there are folders for computers, chats, the library, rooms and recordings; the records about
 * them are kept by the callers. Paths from outside for chats and computers pass through
 * insideFolder, and names of uploads through plainName, before they touch the disk. A reset
 * empties the root and fills it from the seed files.
 */
import { randomUUID } from 'node:crypto';
import {
  appendFileSync,
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  realpathSync,
  rmSync,
  statSync,
  truncateSync,
} from 'node:fs';
import { mkdir, writeFile } from 'node:fs/promises';
import { basename, dirname, extname, join, resolve, sep } from 'node:path';
import { ANNA } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { refuse } from '../core/http';
import { besideFolder } from '../previews/beside';
import type { Sample } from '../samples/samples';
import { placeComputerFiles } from './seedComputer';
import { seedPath } from './seedPath';
import type { FilesState, LibraryFile } from './state';

/** The folder of the cloud computer that a reset empties. */
export const TEMPORARY_FOLDER = 'tmp';
const LARGE_VIDEO_BYTES = 30 * 1024 * 1024;

/** Resolves a path from outside within a folder; null if it leads out, directly or through a symbolic link. */
export function insideFolder(folder: string, path: string): string | null {
  // An absolute path would make resolve ignore the folder. A backslash separates folders on some
  // systems, and file functions refuse a null character.
  if (!path || path.startsWith('/') || path.includes('\\') || path.includes('\0')) return null;
  // The separator is needed: without it "chat-of-others" would count as lying in "chat". It also
  // excludes the folder itself, so "." is refused.
  const isBelow = (place: string, root: string) => place.startsWith(root + sep);
  const place = resolve(folder, path);
  if (!isBelow(place, resolve(folder))) return null;
  // A missing file has no real path to compare. It is allowed, so callers must check that it
  // exists.
  if (!existsSync(place)) return place;
  // Both sides are resolved, because the folder itself may be reached through a link, as temporary
  // folders are on some systems. The result is still the path before links are followed.
  return isBelow(realpathSync(place), realpathSync(folder)) ? place : null;
}

/** File systems allow 255 bytes; a time and a number are added to the name. */
const LONGEST_NAME_BYTES = 200;

/** Makes a safe file name. A long one keeps its end. */
export function plainName(name: string): string {
  // Backslashes become slashes first, so that basename also cuts off Windows folders. Spreading
  // splits by whole characters, so a cut can't leave half an emoji.
  const letters = [...basename(name.replaceAll('\\', '/')).replace(/\p{Cc}/gu, '')];
  let bytes = 0;
  // Adds up bytes from the end and stops at the first letter that no longer fits. With 8 bytes at
  // the end and three-byte letters before, 64 letters make 200 and the next would make 203. If all
  // fit, the result is -1 and the slice below keeps everything.
  const start = letters.findLastIndex((letter) => {
    bytes += Buffer.byteLength(letter);
    return bytes > LONGEST_NAME_BYTES;
  });
  const plain = letters.slice(start + 1).join('');
  // An empty name, "." and ".." would stand for folders. A name like ".env" has more than dots and
  // stays.
  return /^\.*$/.test(plain) ? 'file' : plain;
}

/** The name, or "photo (2).jpg" if that file exists. */
function freeName(folder: string, name: string) {
  const ending = extname(name);
  const stem = name.slice(0, name.length - ending.length);
  let free = name;
  // Counting starts at 2 and goes on until no file has the name, with the number placed before the
  // ending.
  for (let count = 2; existsSync(join(folder, free)); count += 1) free = `${stem} (${count})${ending}`;
  return free;
}

/**
 * A path that leads out gives 400; a missing file or a folder gives 404.
 */
function fileIn(folder: string, path: string): string {
  const place = insideFolder(folder, path);
  if (!place) return refuse(400, 'Invalid path');
  return existsSync(place) && statSync(place).isFile() ? place : refuse(404, 'File not found');
}

export function fileStorage(filesFolder: string) {
  const computerFolder = (accountId: string) => join(filesFolder, 'computers', accountId);
  const chatFolder = (conversationId: string) => join(filesFolder, 'chats', conversationId);
  // Version 1 of a record with a seed is the seed file itself, which is shared and must not be
  // written to. Other versions are files named by their number in a folder named by the file's id,
  // so renaming a record moves nothing.
  const revisionPath = ({ id, seed }: LibraryFile, version: number) =>
    seed && version === 1 ? seedPath(seed) : join(filesFolder, 'library', id, String(version));

  return {
    /** The path of a chat's file; throws if it is missing. */
    chatFile: (conversationId: string, path: string) => fileIn(chatFolder(conversationId), path),
    /** The path of a chat's file, or null if it is missing. */
    findChatFile(conversationId: string, path: string) {
      // Takes the same steps as fileIn, but an invalid path gives null too.
      const place = insideFolder(chatFolder(conversationId), path);
      return place && existsSync(place) && statSync(place).isFile() ? place : null;
    },
    computerFile: (accountId: string, path: string) => fileIn(computerFolder(accountId), path),

    computerFolder,
    computerUse(accountId: string) {
      const folder = computerFolder(accountId);
      // A computer without a folder counts as empty. Folders and symbolic links aren't counted,
      // while files in hidden folders are.
      const entries = existsSync(folder)
        ? readdirSync(folder, { recursive: true, withFileTypes: true }).filter((one) => one.isFile())
        : [];
      const bytes = entries.reduce((sum, one) => sum + statSync(join(one.parentPath, one.name)).size, 0);
      return { bytes, count: entries.length };
    },
    clearTemporary: (accountId: string) =>
      rmSync(join(computerFolder(accountId), TEMPORARY_FOLDER), { recursive: true, force: true }),

    async addChatFile(conversationId: string, name: string, bytes: Buffer) {
      const folder = join(chatFolder(conversationId), 'uploads');
      await mkdir(folder, { recursive: true });
      // The time makes the URL unique, even after a file was deleted: devices cache by URL.
      const free = freeName(folder, `${Date.now()}-${plainName(name)}`);
      await writeFile(join(folder, free), bytes);
      return `uploads/${free}`;
    },

    /** Copies a seed file into a chat, as if the assistant had made it. */
    placeSeed(conversationId: string, name: string) {
      const folder = join(chatFolder(conversationId), 'made');
      mkdirSync(folder, { recursive: true });
      const free = freeName(folder, basename(name));
      copyFileSync(seedPath(name), join(folder, free));
      return `made/${free}`;
    },

    /** Writes a generated file into a chat under its own name, with its ready-made previews. */
    async placeMade(conversationId: string, name: string, { content, beside = {} }: Sample) {
      // The name is used as it is and may contain folders. A file that is already there is
      // overwritten.
      const path = `made/${name}`;
      const place = join(chatFolder(conversationId), path);
      await mkdir(dirname(place), { recursive: true });
      await writeFile(place, content);
      for (const [companion, bytes] of Object.entries(beside)) {
        // The folder for previews is made only if there are some; deleteFile removes it together
        // with the file.
        await mkdir(besideFolder(place), { recursive: true });
        await writeFile(join(besideFolder(place), companion), bytes);
      }
      return path;
    },
    seedBytes: (name: string) => readFileSync(seedPath(name)),

    roomFile: (id: string) => join(filesFolder, 'rooms', id),
    async addRoomFile(id: string, bytes: Buffer) {
      await mkdir(join(filesFolder, 'rooms'), { recursive: true });
      await writeFile(join(filesFolder, 'rooms', id), bytes);
    },
    recording: (name: string) => join(filesFolder, 'recordings', name),
    async addRecording(name: string, bytes: Buffer) {
      // Only the ending of the given name is kept, and a random id makes the rest, so equal names
      // don't collide.
      const free = `${randomUUID()}${extname(plainName(name))}`;
      await mkdir(join(filesFolder, 'recordings'), { recursive: true });
      await writeFile(join(filesFolder, 'recordings', free), bytes);
      return free;
    },
    copyRoomFile: (from: string, to: string) =>
      copyFileSync(join(filesFolder, 'rooms', from), join(filesFolder, 'rooms', to)),

    revisionPath,

    // Not for version 1 of a record with a seed, whose path is the seed file. The record isn't
    // changed: the caller adds the revision.
    async addRevision(file: LibraryFile, version: number, bytes: Buffer) {
      const path = revisionPath(file, version);
      await mkdir(dirname(path), { recursive: true });
      await writeFile(path, bytes);
    },

    copyToLibrary(file: LibraryFile, from: string) {
      const path = revisionPath(file, 1);
      mkdirSync(dirname(path), { recursive: true });
      copyFileSync(from, path);
    },

    copyRevision: (file: LibraryFile, from: number, to: number) =>
      copyFileSync(revisionPath(file, from), revisionPath(file, to)),

    // Throws if the file is missing, while its previews may be absent.
    deleteFile(path: string) {
      rmSync(path);
      rmSync(besideFolder(path), { recursive: true, force: true });
    },

    // Removes all stored versions at once. A seed file is outside this folder and stays.
    deleteLibraryFile: ({ id }: LibraryFile) =>
      rmSync(join(filesFolder, 'library', id), { recursive: true, force: true }),

    deleteChat: (conversationId: string) =>
      rmSync(chatFolder(conversationId), { recursive: true, force: true }),

    /** Replaces all files by those of the seeded state. */
    placeSeeds({ library }: FilesState) {
      // Everything goes first, including files that users added, so nothing from before mixes with
      // the seeds.
      rmSync(filesFolder, { recursive: true, force: true });
      const uploads = join(chatFolder(SEEDED_CHATS.samples), 'uploads');
      mkdirSync(uploads, { recursive: true });
      for (const name of ['coast.jpg', 'garden.jpg', 'plan.svg', 'report.pdf', 'sales.csv', 'voice.mp3']) {
        copyFileSync(seedPath(name), join(uploads, name));
      }
      placeComputerFiles(computerFolder(ANNA));
      const video = join(uploads, 'walk.mp4');
      copyFileSync(seedPath('clip.mp4'), video);
      fillUp(video, LARGE_VIDEO_BYTES);
      // Records with a seed read their first version from it and need no copy. For the others the
      // name is also the seed's name, so a seeded record under another name must have a seed.
      for (const file of library.filter(({ seed }) => !seed)) {
        for (const { version } of file.revisions) {
          const path = revisionPath(file, version);
          mkdirSync(dirname(path), { recursive: true });
          // Version 2 of "notes.md" comes from "notes-2.md" if that exists, and from the first
          // content otherwise.
          copyFileSync(seedPath(file.name, version), path);
        }
      }
    },
  };
}

/** Adds a "free" box, which players skip, to make a video large. */
function fillUp(video: string, size: number) {
  const free = Buffer.alloc(8);
  // A box starts with its length in four bytes, which includes this header of eight, and then its
  // type. The length is thus all that is missing: a video of 1 MiB gets a box of 29 MiB. The video
  // must be at least eight bytes shorter than the target.
  free.writeUInt32BE(size - statSync(video).size);
  free.write('free', 4);
  appendFileSync(video, free);
  // Extends the file with zeros up to the end that the box has announced.
  truncateSync(video, size);
}

export type FileStorage = ReturnType<typeof fileStorage>;
