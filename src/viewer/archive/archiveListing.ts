import { partsOf } from '@/files/folderPaths';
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

type Content = {
  folders: ReadonlyMap<string, ArchiveFolder>;
  files: ReadonlyMap<string, ArchiveFile>;
};

/** An entry inside a folder; `from` is the index at which the rest of its path begins. */
type Below = { entry: ArchiveEntry; from: number };

export const ARCHIVE_ENTRY_MAX_BYTES = 67_108_864;

/** The next segment of a path that isn't empty or ".", and the index after it. */
function partAt(path: string, from: number): { name: string; end: number } | null {
  for (let start = from; start < path.length; ) {
    const slash = path.indexOf('/', start);
    const end = slash < 0 ? path.length : slash;
    const name = path.slice(start, end);
    if (name && name !== '.') return { name, end: end + 1 };
    start = end + 1;
  }
  return null;
}

function countOf(value: unknown, otherwise: number): number {
  if (value === undefined || value === null || value === '') return otherwise;
  const count = Number(value);
  return Number.isFinite(count) && count >= 0 ? Math.floor(count) : otherwise;
}

export function archiveListing(answer: unknown): ArchiveListing {
  if (!isRecord(answer) || !Array.isArray(answer.entries)) throw new Error('archive listing unreadable');
  const given: unknown[] = answer.entries;
  const entries = given.filter(isRecord).flatMap((entry): ArchiveEntry[] => {
    const path = typeof entry.path === 'string' ? entry.path : '';
    if (!partAt(path, 0)) return [];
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

/** An archive can have tens of thousands of folders, so each computes its content only when it is opened. */
export class ArchiveFolder {
  readonly kind = 'folder';
  modified: string | null = null;
  private content: Content | undefined;

  constructor(
    readonly path: string,
    readonly name: string,
    private readonly below: readonly Below[],
  ) {}

  get folders() {
    return this.readContent().folders;
  }

  get files() {
    return this.readContent().files;
  }

  private readContent(): Content {
    this.content ??= contentOf(this.path, this.below);
    return this.content;
  }
}

function contentOf(path: string, below: readonly Below[]): Content {
  const folders = new Map<string, ArchiveFolder>();
  const files = new Map<string, ArchiveFile>();
  const belowFolders = new Map<string, Below[]>();
  for (const { entry, from } of below) {
    const part = partAt(entry.path, from);
    if (!part) continue;
    const { name, end } = part;
    const isLast = !partAt(entry.path, end);
    if (isLast && !entry.dir) {
      const { dir: _, ...file } = entry;
      files.set(name, { kind: 'file', name, ...file });
      continue;
    }
    const rest = belowFolders.get(name) ?? [];
    const folder = folders.get(name) ?? new ArchiveFolder(path ? `${path}/${name}` : name, name, rest);
    belowFolders.set(name, rest);
    folders.set(name, folder);
    if (!isLast) rest.push({ entry, from: end });
    else if (entry.modified) folder.modified = entry.modified;
  }
  return { folders, files };
}

/** Includes folders that have no entry of their own. */
export const buildArchiveTree = (entries: readonly ArchiveEntry[]): ArchiveFolder =>
  new ArchiveFolder(
    '',
    '',
    entries.map((entry) => ({ entry, from: 0 })),
  );

export function archiveFolderAt(root: ArchiveFolder, path: string): ArchiveFolder | null {
  let folder: ArchiveFolder | undefined = root;
  for (const part of partsOf(path)) folder = folder?.folders.get(part);
  return folder ?? null;
}

const byName = (one: { name: string }, other: { name: string }) =>
  compareNames(one.name, other.name, getUiLanguage()) || compareCodeUnits(one.name, other.name);

export const archiveChildren = ({ folders, files }: ArchiveFolder): (ArchiveFolder | ArchiveFile)[] => [
  ...[...folders.values()].sort(byName),
  ...[...files.values()].sort(byName),
];

export const archiveItemCount = ({ folders, files }: ArchiveFolder): number => folders.size + files.size;

export function isArchiveAncestor(path: string, of: string): boolean {
  const [parts, below] = [partsOf(path), partsOf(of)];
  return parts.length < below.length && parts.every((part, index) => part === below[index]);
}
