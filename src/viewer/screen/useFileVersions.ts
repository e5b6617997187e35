import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import type { LibraryRevision } from '@/api/endpoints/work/library';
import { isGone } from '@/api/request/apiError';
import { sendOrFind } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { fileVersionsQuery, noteRestoredVersion } from '@/files/fileVersions';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { parseUrl } from '@/lib/parseUrl';
import { useToast } from '@/ui/notices/useToast';

export type FileVersions = {
  /** Newest first. */
  items: readonly LibraryRevision[];
  newestVersion: number;
  displayedVersion: number;
  failed: boolean;
  restoring: boolean;
  /** Makes the displayed version the newest one. Null if it already is, or in chats of others. */
  restore: (() => Promise<void>) | null;
  reload: () => void;
  choose: (version: number) => void;
};

type LibraryFile = { uri: string; fileId?: string };

const sharedChatOf = ({ uri }: LibraryFile) => parseUrl(uri)?.searchParams.get('conversation_id') ?? '';

export function useFileVersions(
  file: LibraryFile,
  revision: number | null,
  choose: (version: number) => void,
): FileVersions {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const [restoring, setRestoring] = useState(false);
  const { fileId = '' } = file;
  const { data, error, refetch } = useQuery({
    ...fileVersionsQuery(fileId, sharedChatOf(file)),
    enabled: fileId !== '',
  });
  const items = data?.items ?? [];
  const newestVersion = items[0]?.version ?? 0;
  const displayedVersion = revision ?? newestVersion;

  async function restore() {
    if (!fileId || restoring) return;
    const ownerId = session.getUserId();
    setRestoring(true);
    try {
      await sendOrFind(
        () => api.kbRestoreRevision(fileId, displayedVersion),
        async () => ((await api.kbRevisions(fileId)).items?.[0]?.version ?? 0) > newestVersion,
      );
      const { data: refetched, isError } = await refetch();
      if (session.getUserId() !== ownerId) return;
      const restored = refetched?.items?.[0];
      if (isError || !restored) toast.error(t('files.versionFailed'));
      else {
        noteRestoredVersion(fileId, restored.version);
        choose(restored.version);
      }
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
  const canRestore = displayedVersion > 0 && displayedVersion !== newestVersion && !sharedChatOf(file);
  return {
    items,
    displayedVersion,
    newestVersion,
    restoring,
    choose,
    // If the file was deleted, the page itself already says so.
    failed: error !== null && !isGone(readFailure(error).status),
    restore: canRestore ? restore : null,
    reload: () => void refetch(),
  };
}
