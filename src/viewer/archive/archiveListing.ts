import { pathParts } from '@/files/folderPaths';
import { getUiLanguage } from '@/i18n/translation';
import { compareCodeUnits, compareNames } from '@/lib/compareNames';
import { isRecord } from '@/lib/isRecord';

/** Names in an archive can be anything, also "__proto__", so they are never used as keys of plain objects. */
export type ArchiveEntry = {
  /** Exactly as the server sent it, because files are requested by this path. */
  path: string;
  size: number;
  dir: boolean;
  modified: string | null;
  encrypted: boolean;
};

export type ArchiveListing = {
  entries: readonly ArchiveEntry[];
  total: number;
  truncated: boolean;
  files: number;
  bytes: number;
};

export type ArchiveFile = Omit<ArchiveEntry, 'dir'> & { kind: 'file'; name: string };

type FolderContent = {
  folders: ReadonlyMap<string, ArchiveFolder>;
  files: ReadonlyMap<string, ArchiveFile>;
};

/** An entry somewhere below a folder. Its path inside the folder begins at the index `restStart`. */
type EntryInFolder = { entry: ArchiveEntry; restStart: number };

export const ARCHIVE_ENTRY_MAX_BYTES = 67_108_864;

/** The next segment of a path that isn't empty or ".", and the index after it. */
function nextSegment(path: string, from: number): { name: string; nextStart: number } | null {
  for (let start = from; start < path.length; ) {
    const slash = path.indexOf('/', start);
    const end = slash < 0 ? path.length : slash;
    const name = path.slice(start, end);
    if (name && name !== '.') return { name, nextStart: end + 1 };
    start = end + 1;
  }
  return null;
}

function readCount(value: unknown, fallback: number): number {
  if (value === undefined || value === null || value === '') return fallback;
  const count = Number(value);
  return Number.isFinite(count) && count >= 0 ? Math.floor(count) : fallback;
}

export function archiveListing(answer: unknown): ArchiveListing {
  if (!isRecord(answer) || !Array.isArray(answer.entries)) throw new Error('archive listing unreadable');
  const records: unknown[] = answer.entries;
  const entries = records.filter(isRecord).flatMap((entry): ArchiveEntry[] => {
    const path = typeof entry.path === 'string' ? entry.path : '';
    if (!nextSegment(path, 0)) return [];
    return [
      {
        path,
        size: readCount(entry.size, 0),
        dir: entry.dir === true || path.endsWith('/'),
        modified: (typeof entry.modified === 'string' && entry.modified) || null,
        encrypted: entry.encrypted === true,
      },
    ];
  });
  const files = entries.filter(({ dir }) => !dir);
  return {
    entries,
    total: Math.max(entries.length, readCount(answer.total, 0)),
    truncated: answer.truncated === true,
    files: readCount(answer.files, files.length),
    bytes: readCount(
      answer.bytes,
      files.reduce((sum, { size }) => sum + size, 0),
    ),
  };
}

/** An archive can have tens of thousands of folders, so each computes its content only when it is opened. */
export class ArchiveFolder {
  readonly kind = 'folder';
  modified: string | null = null;
  private content: FolderContent | undefined;

  constructor(
    readonly path: string,
    readonly name: string,
    private readonly descendants: readonly EntryInFolder[],
  ) {}

  get folders() {
    return this.readContent().folders;
  }

  get files() {
    return this.readContent().files;
  }

  private readContent(): FolderContent {
    this.content ??= contentOf(this.path, this.descendants);
    return this.content;
  }
}

function contentOf(path: string, descendants: readonly EntryInFolder[]): FolderContent {
  const folders = new Map<string, ArchiveFolder>();
  const files = new Map<string, ArchiveFile>();
  const entriesByFolder = new Map<string, EntryInFolder[]>();
  for (const { entry, restStart } of descendants) {
    const segment = nextSegment(entry.path, restStart);
    if (!segment) continue;
    const { name, nextStart } = segment;
    const isLast = !nextSegment(entry.path, nextStart);
    if (isLast && !entry.dir) {
      const { dir: _, ...file } = entry;
      files.set(name, { kind: 'file', name, ...file });
      continue;
    }
    const folderEntries = entriesByFolder.get(name) ?? [];
    const folder =
      folders.get(name) ?? new ArchiveFolder(path ? `${path}/${name}` : name, name, folderEntries);
    entriesByFolder.set(name, folderEntries);
    folders.set(name, folder);
    if (!isLast) folderEntries.push({ entry, restStart: nextStart });
    else if (entry.modified) folder.modified = entry.modified;
  }
  return { folders, files };
}

/** Includes folders that have no entry of their own. */
export const buildArchiveTree = (entries: readonly ArchiveEntry[]): ArchiveFolder =>
  new ArchiveFolder(
    '',
    '',
    entries.map((entry) => ({ entry, restStart: 0 })),
  );

export function archiveFolderAt(root: ArchiveFolder, path: string): ArchiveFolder | null {
  let folder: ArchiveFolder | undefined = root;
  for (const part of pathParts(path)) folder = folder?.folders.get(part);
  return folder ?? null;
}

const byName = (one: { name: string }, other: { name: string }) =>
  compareNames(one.name, other.name, getUiLanguage()) || compareCodeUnits(one.name, other.name);

export const archiveChildren = ({ folders, files }: ArchiveFolder): (ArchiveFolder | ArchiveFile)[] => [
  ...[...folders.values()].sort(byName),
  ...[...files.values()].sort(byName),
];

export const archiveItemCount = ({ folders, files }: ArchiveFolder): number => folders.size + files.size;

export function isArchiveAncestor(path: string, otherPath: string): boolean {
  const [parts, otherParts] = [pathParts(path), pathParts(otherPath)];
  return parts.length < otherParts.length && parts.every((part, index) => part === otherParts[index]);
}
