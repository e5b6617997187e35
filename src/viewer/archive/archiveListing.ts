import { isRecord } from '@/lib/isRecord';

/** What an archive holds. Names in it are written by anybody: they never become keys of plain records. */
export type ArchiveEntry = {
  /** As the server gave it: a file is asked for by this very text. */
  path: string;
  size: number;
  dir: boolean;
  modified: string | null;
  encrypted: boolean;
};

export type ArchiveListing = {
  entries: readonly ArchiveEntry[];
  total: number;
  /** There are more than the server has listed. */
  truncated: boolean;
  files: number;
  bytes: number;
};

export type ArchiveFile = Omit<ArchiveEntry, 'dir'> & { kind: 'file'; name: string };

export type ArchiveFolder = {
  kind: 'folder';
  /** Without empty parts; "" for the root. */
  path: string;
  name: string;
  modified: string | null;
  folders: Map<string, ArchiveFolder>;
  files: Map<string, ArchiveFile>;
};

/** Larger files are not opened. */
export const ARCHIVE_ENTRY_MAX_BYTES = 67_108_864;

const partsOf = (path: string) => path.split('/').filter((part) => part !== '' && part !== '.');

function countOf(value: unknown, otherwise: number): number {
  if (value === undefined || value === null || value === '') return otherwise;
  const count = Number(value);
  return Number.isFinite(count) && count >= 0 ? Math.floor(count) : otherwise;
}

/** Reads the server's listing. */
export function archiveListing(answer: unknown): ArchiveListing {
  if (!isRecord(answer) || !Array.isArray(answer.entries)) throw new Error('archive listing unreadable');
  const given: unknown[] = answer.entries;
  const entries = given.filter(isRecord).flatMap((entry): ArchiveEntry[] => {
    const path = typeof entry.path === 'string' ? entry.path : '';
    if (partsOf(path).length === 0) return [];
    return [
      {
        path,
        size: countOf(entry.size, 0),
        dir: entry.dir === true || path.endsWith('/'),
        modified: (typeof entry.modified === 'string' && entry.modified) || null,
        encrypted: entry.encrypted === true,
      },
    ];
  });
  const files = entries.filter(({ dir }) => !dir);
  return {
    entries,
    total: Math.max(entries.length, countOf(answer.total, 0)),
    truncated: answer.truncated === true,
    files: countOf(answer.files, files.length),
    bytes: countOf(
      answer.bytes,
      files.reduce((sum, { size }) => sum + size, 0),
    ),
  };
}

const emptyFolder = (path: string, name: string): ArchiveFolder => ({
  kind: 'folder',
  path,
  name,
  modified: null,
  folders: new Map(),
  files: new Map(),
});

function folderIn(parent: ArchiveFolder, name: string): ArchiveFolder {
  const known = parent.folders.get(name);
  if (known) return known;
  const made = emptyFolder(parent.path ? `${parent.path}/${name}` : name, name);
  parent.folders.set(name, made);
  return made;
}

/** The folders of an archive, also those that no entry names. */
export function buildArchiveTree(entries: readonly ArchiveEntry[]): ArchiveFolder {
  const root = emptyFolder('', '');
  for (const { dir, ...entry } of entries) {
    const parts = partsOf(entry.path);
    const name = dir ? undefined : parts.pop();
    const folder = parts.reduce(folderIn, root);
    if (name !== undefined) folder.files.set(name, { kind: 'file', name, ...entry });
    else if (entry.modified && folder !== root) folder.modified = entry.modified;
  }
  return root;
}

export function archiveFolderAt(root: ArchiveFolder, path: string): ArchiveFolder | null {
  let folder: ArchiveFolder | undefined = root;
  for (const part of partsOf(path)) folder = folder?.folders.get(part);
  return folder ?? null;
}

let collator: Intl.Collator | null = null;

/** As people count: 2 before 10. Names that differ only in case keep one order. */
export function compareArchiveNames(one: string, other: string): number {
  // Making one takes longer than sorting a folder with it.
  collator ??= new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });
  return collator.compare(one, other) || (one < other ? -1 : Number(one > other));
}

const byName = (one: { name: string }, other: { name: string }) => compareArchiveNames(one.name, other.name);

/** Folders first. */
export const archiveChildren = ({ folders, files }: ArchiveFolder): (ArchiveFolder | ArchiveFile)[] => [
  ...[...folders.values()].sort(byName),
  ...[...files.values()].sort(byName),
];

export const archiveItemCount = ({ folders, files }: ArchiveFolder): number => folders.size + files.size;

/** The folders on the way to a path, the last one being the path itself. */
export function archiveBreadcrumbs(path: string): { name: string; path: string }[] {
  const parts = partsOf(path);
  return parts.map((name, place) => ({ name, path: parts.slice(0, place + 1).join('/') }));
}

export const archiveParent = (path: string): string => partsOf(path).slice(0, -1).join('/');

export function isArchiveAncestor(path: string, of: string): boolean {
  const [parts, below] = [partsOf(path), partsOf(of)];
  return parts.length < below.length && parts.every((part, place) => part === below[place]);
}
