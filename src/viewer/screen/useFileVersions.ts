import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { LibraryRevision } from '@/api/endpoints/work/library';
import { isGone } from '@/api/request/apiError';
import { sendOrFind } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { fileVersionsQuery } from '@/files/fileVersions';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { parseUrl } from '@/lib/parseUrl';
import { useToast } from '@/ui/toast/ToastProvider';

export type VersionList = {
  /** Newest first. */
  items: readonly LibraryRevision[];
  newest: number;
  isComing: boolean;
  failed: boolean;
  reload: () => Promise<{ isError: boolean }>;
};

export type FileVersions = Omit<VersionList, 'isComing' | 'reload'> & {
  shown: number;
  restoring: boolean;
  /** Makes the displayed version the newest one. Null if it already is, or in chats of others. */
  restore: (() => Promise<void>) | null;
  reload: () => void;
  choose: (version: number | null) => void;
};

type LibraryFile = { uri: string; fileId?: string };

const sharedChatOf = ({ uri }: LibraryFile) => parseUrl(uri)?.searchParams.get('conversation_id') ?? '';

export function useVersionList(file: LibraryFile): VersionList {
  const { fileId = '' } = file;
  const { data, error, isPending, fetchStatus, refetch } = useQuery({
    ...fileVersionsQuery(fileId, sharedChatOf(file)),
    enabled: fileId !== '',
  });
  const items = data?.items ?? [];
  return {
    items,
    newest: items[0]?.version ?? 0,
    isComing: isPending && fetchStatus === 'fetching',
    // If the file was deleted, the page itself already says so.
    failed: error !== null && !isGone(readFailure(error).status),
    reload: refetch,
  };
}

export function useFileVersions(
  file: LibraryFile,
  { items, newest, failed, reload }: VersionList,
  revision: number | null,
  choose: (version: number | null) => void,
): FileVersions {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const [restoring, setRestoring] = useState(false);
  const { fileId } = file;
  const shown = revision ?? newest;

  async function restore() {
    if (!fileId || restoring) return;
    const ownerId = session.getUserId();
    setRestoring(true);
    try {
      await sendOrFind(
        () => api.kbRestoreRevision(fileId, shown),
        async () => ((await api.kbRevisions(fileId)).items?.[0]?.version ?? 0) > newest,
      );
      const { isError: isUnknown } = await reload();
      if (session.getUserId() !== ownerId) return;
      if (isUnknown) toast.error(t('files.versionFailed'));
      else choose(null);
      // These lists contain the file's time and size, by which caches recognise a change.
      for (const kind of ['conversation-files', 'kb-all-files'] as const) {
        void client.invalidateQueries({ queryKey: [kind] });
      }
    } catch {
      if (session.getUserId() === ownerId) toast.error(t('files.restoreFailed'));
    } finally {
      setRestoring(false);
    }
  }
  const canRestore = shown > 0 && shown !== newest && !sharedChatOf(file);
  return {
    ...{ items, shown, newest, restoring, choose, failed },
    restore: canRestore ? restore : null,
    reload: () => void reload(),
  };
}
