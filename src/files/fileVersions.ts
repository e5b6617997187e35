import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';

/** The versions of a library file, the newest first. `chatId`: the shared chat through which it is reached. */
export const fileVersionsQuery = (fileId: string, chatId = '') =>
  queryOptions({
    queryKey: ['file-versions', fileId, chatId],
    queryFn: () => api.kbRevisions(fileId, chatId),
    retry: false,
    // Other devices make new ones.
    staleTime: 0,
  });

/** The newest version of a file that has several; null when that can't be told. */
export async function newestVersion(fileId: string, chatId?: string | null): Promise<number | null> {
  const answer = await queryClient.fetchQuery(fileVersionsQuery(fileId, chatId ?? '')).catch(() => null);
  const [newest, earlier] = answer?.items ?? [];
  return newest && earlier ? newest.version : null;
}
