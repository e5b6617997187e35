import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import { fileExtOf, fileSaveName } from '@/files/cards/fileCardNames';
import { libraryFilePreview } from '@/files/libraryFilePreview';
import { saveChatFile, saveLibraryFile } from '@/files/saving/shareStoredFile';
import type { ViewerItem } from '@/files/viewerItem';
import type { BuildBody } from '@/render/markup/cardTags';
import type { BuildJob } from './buildJob';

type BuildRevision = {
  /** False if this user can't open the file in the library. */
  isUsable: boolean;
  version: number;
  /** The chat that gives access to a shared file; "" for the user's own files. */
  sharedChatId: string;
};

const UNUSABLE: BuildRevision = { isUsable: false, version: 0, sharedChatId: '' };

export async function findRevision(fileId: string, jobId: string, chatId: string): Promise<BuildRevision> {
  try {
    const { items, shared } = await api.kbRevisions(fileId, chatId);
    const revision = items?.find((item) => item.job_id === jobId);
    if (shared && !revision) return UNUSABLE;
    return { isUsable: true, version: revision?.version ?? 0, sharedChatId: shared ? chatId : '' };
  } catch (error) {
    if (isNotFound(error)) return UNUSABLE;
    throw error;
  }
}

type BuiltFile = {
  name: string;
  ext: string;
  mime?: string | null;
  /** Id in the library; "" when the file is read from the chat. */
  fileId: string;
  path: string;
  chatId: string;
  version: number;
  /** Changes with the file's content, so that no older copy is taken from a cache. */
  cacheVersion: string;
  sharedChatId: string;
};

export function builtFile(
  body: BuildBody,
  job: BuildJob,
  title: string,
  revision?: BuildRevision,
): BuiltFile {
  const { file, fileId, revisionId } = job;
  const path = file?.file ?? '';
  const name = file?.name || title;
  return {
    name,
    ext: fileExtOf(name, file?.ext || body.fileExt),
    mime: file?.mime,
    // A file that can't be opened in the library is read from the chat, if the chat has a copy.
    fileId: revision?.isUsable === false && path ? '' : fileId,
    path,
    chatId: file?.conversation_id || body.conversationId || '',
    version: revision?.version || job.version,
    cacheVersion: revisionId || body.jobId,
    sharedChatId: revision?.sharedChatId ?? '',
  };
}

export function useBuiltFile(body: BuildBody, job: BuildJob, title: string) {
  const { fileId } = job;
  const chatId = body.conversationId ?? '';
  const { data, isPending } = useQuery({
    queryKey: ['build-revision', fileId, body.jobId, chatId],
    queryFn: () => findRevision(fileId, body.jobId, chatId),
    enabled: fileId !== '',
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  });
  const isVersionKnown = !fileId || !isPending || job.version > 0;
  return { file: builtFile(body, job, title, data), isVersionKnown };
}

const isInChat = ({ path, chatId }: BuiltFile) => path !== '' && chatId !== '';

export function viewerItem(file: BuiltFile): ViewerItem | null {
  const { name, ext, mime, fileId, path, chatId, version, cacheVersion, sharedChatId } = file;
  if (fileId) {
    const address = { rev: version, cacheVersion, conversationId: sharedChatId };
    return libraryFilePreview({ fileId, name, mime, extension: ext, ...address });
  }
  if (!isInChat(file)) return null;
  return {
    name,
    mime: mime ?? undefined,
    kind: /\.html?$/i.test(name) ? 'html' : undefined,
    uri: api.sandboxFileUrl(chatId, path),
    library: true,
  };
}

/** Resolves to whether the file is in the phone's Downloads now. */
export function downloadAction(file: BuiltFile): (() => Promise<boolean>) | null {
  const { name, ext, mime, fileId, path, chatId, version, cacheVersion, sharedChatId } = file;
  const saveName = fileSaveName(name, ext);
  if (fileId) {
    const ref = { fileId, name: saveName, mime, rev: version, cacheVersion, sharedChatId };
    return () => saveLibraryFile(ref);
  }
  return isInChat(file) ? () => saveChatFile(chatId, path, saveName, mime) : null;
}
