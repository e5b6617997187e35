import { parseJson } from '@/lib/parseJson';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const KEY = 'duriv.drawerOpenProjects';
const MAX_STORED = 200;

const openFolders = createStore<ReadonlySet<string>>(new Set());
let restoring: Promise<void> | null = null;
let areFoldersRestored = false;

function write() {
  const newest = [...openFolders.get()].slice(-MAX_STORED);
  keyValueStorage.setItem(KEY, JSON.stringify(newest)).catch(() => {});
}

export function setFolderOpen(projectId: string, isOpen: boolean) {
  const folders = openFolders.get();
  if (isOpen === folders.has(projectId)) return;
  const next = new Set(folders);
  if (isOpen) next.add(projectId);
  else next.delete(projectId);
  openFolders.set(next);
  // A write before the stored folders are read would erase them.
  if (areFoldersRestored) write();
}

let lastVisit = '';

/** Opens the folder of the current page once per visit: if the user closes the folder, it stays closed. */
export function openFolderOfPlace(place: string, projectId: string | null | undefined) {
  const visit = `${place} ${projectId ?? ''}`;
  if (visit === lastVisit) return;
  lastVisit = visit;
  if (projectId) setFolderOpen(projectId, true);
}

async function read() {
  const stored = await keyValueStorage.getItem(KEY).catch(() => null);
  const ids = idsIn(stored);
  const openedMeanwhile = openFolders.get();
  areFoldersRestored = true;
  if (ids.length) openFolders.set(new Set([...ids, ...openedMeanwhile]));
  if (openedMeanwhile.size) write();
}

function idsIn(stored: string | null): string[] {
  const ids = parseJson(stored ?? '');
  return Array.isArray(ids) ? ids.map(String) : [];
}

export const restoreOpenFolders = (): Promise<void> => {
  restoring ??= read();
  return restoring;
};

export const useFolderOpen = (projectId: string) => openFolders.use((folders) => folders.has(projectId));
