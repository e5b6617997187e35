import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { LibraryRevision } from '@/api/endpoints/work/library';
import { session } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { parseUrl } from '@/lib/parseUrl';
import { useToast } from '@/ui/toast/ToastProvider';

export type FileVersions = {
  /** Newest first. */
  items: readonly LibraryRevision[];
  /** The version on show; 0 while none is known. */
  shown: number;
  newest: number;
  failed: boolean;
  restoring: boolean;
  /** Another version can be made the newest one: not in the chats of others. */
  restore: (() => Promise<void>) | null;
  reload: () => void;
  choose: (version: number | null) => void;
};

/** The history of a library file. Other files have none. */
export function useFileVersions(
  { uri, fileId }: { uri: string; fileId?: string },
  revision: number | null,
  choose: (version: number | null) => void,
): FileVersions {
  const { t } = useTranslation();
  const toast = useToast();
  const [restoring, setRestoring] = useState(false);
  const chatId = parseUrl(uri)?.searchParams.get('conversation_id') ?? '';
  const { data, isError, refetch } = useQuery({
    queryKey: ['file-versions', fileId, chatId],
    queryFn: () => api.kbRevisions(fileId ?? '', chatId),
    enabled: Boolean(fileId),
    retry: false,
  });
  const items = data?.items ?? [];
  const newest = items[0]?.version ?? 0;
  const shown = revision ?? newest;

  async function restore() {
    if (!fileId || restoring) return;
    const ownerId = session.getUserId();
    setRestoring(true);
    try {
      await api.kbRestoreRevision(fileId, shown);
      const { data: now, isError: isUnknown } = await refetch();
      if (session.getUserId() !== ownerId) return;
      if (isUnknown) toast.error(t('files.versionFailed'));
      // By its number: what this device keeps under the address without one is older.
      else choose(now?.items?.[0]?.version ?? null);
    } catch {
      if (session.getUserId() === ownerId) toast.error(t('files.restoreFailed'));
    } finally {
      setRestoring(false);
    }
  }
  const canRestore = shown > 0 && shown !== newest && !chatId;
  return {
    ...{ items, shown, newest, restoring, choose },
    failed: isError,
    restore: canRestore ? restore : null,
    reload: () => void refetch(),
  };
}
