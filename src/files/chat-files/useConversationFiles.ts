import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ConversationFile } from '@/api/endpoints/chat/chatFiles';
import { dropFromListField } from '@/cache/cacheEdits';
import { optimistic } from '@/cache/optimistic';
import { queryClient } from '@/cache/queryClient';

export type { ConversationFile } from '@/api/endpoints/chat/chatFiles';

const STALE_AFTER_MS = 30_000;
const NO_FILES: readonly ConversationFile[] = [];

export const conversationFilesKey = (conversationId: string) =>
  ['conversation-files', conversationId] as const;

const conversationFilesQuery = (conversationId: string) =>
  queryOptions({
    queryKey: conversationFilesKey(conversationId),
    queryFn: () => api.getConversationFiles(conversationId),
    staleTime: STALE_AFTER_MS,
    retry: false,
  });

/** `ok` is true once the list has loaded, even if it is empty. */
export function useConversationFiles(conversationId: string, enabled = true) {
  const { data, isLoading, refetch } = useQuery({
    ...conversationFilesQuery(conversationId),
    enabled: enabled && conversationId !== '',
  });
  return { files: data?.items ?? NO_FILES, ok: data !== undefined, loading: isLoading, refetch };
}

const cachedList = (conversationId: string) =>
  queryClient.getQueryData(conversationFilesQuery(conversationId).queryKey);

export const refreshConversationFiles = (conversationId: string) =>
  void queryClient.invalidateQueries({ queryKey: conversationFilesKey(conversationId) });

/** File cards call this at every render, so the list is only loaded again if it lacks this version of the file. */
export function refreshIfMissing(conversationId: string, fileId: string | undefined, version = 0) {
  if (!fileId) return;
  const listed = cachedList(conversationId)?.items.find((file) => file.file_id === fileId);
  if (!listed || version > (listed.version ?? 0)) refreshConversationFiles(conversationId);
}

export async function deleteChatFile(
  conversationId: string,
  { id, file_id }: ConversationFile,
): Promise<readonly ConversationFile[]> {
  const isDeleted = (file: ConversationFile) => file.id === id;
  await optimistic(
    queryClient,
    [dropFromListField(conversationFilesKey(conversationId), 'items', isDeleted)],
    () => api.kbDeleteItem({ file_id }),
    [['workspace-files-flat']],
  );
  return cachedList(conversationId)?.items ?? NO_FILES;
}
