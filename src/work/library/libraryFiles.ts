import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { LibraryFile } from '@/api/endpoints/work/library';
import { dropFromListField } from '@/cache/cacheEdits';
import type { CacheEdit } from '@/cache/optimistic';

export type { LibraryFile } from '@/api/endpoints/work/library';

/** The app itself writes to these folders: pictures in notes, notes of chats, daily updates, examples. */
const RESERVED_FOLDERS = ['/.note-assets', '/Chat notes', '/Today Update', '/.examples'];

export function isWorkspaceFile({ type, path }: LibraryFile): boolean {
  const isReserved = RESERVED_FOLDERS.some((folder) => path === folder || path?.startsWith(`${folder}/`));
  return type !== 'folder' && !isReserved;
}

export const WORKSPACE_FILES_QUERY_KEY = ['workspace-files-flat'] as const;

export async function fetchWorkspaceFiles(): Promise<{ files: readonly LibraryFile[] }> {
  return { files: (await api.kbAllFiles()).filter(isWorkspaceFile) };
}

export const workspaceFilesQuery = queryOptions({
  queryKey: WORKSPACE_FILES_QUERY_KEY,
  queryFn: fetchWorkspaceFiles,
});

export const dropLibraryFiles = (ids: ReadonlySet<string>): CacheEdit =>
  dropFromListField<LibraryFile>(WORKSPACE_FILES_QUERY_KEY, 'files', ({ file_id }) => ids.has(file_id ?? ''));
