import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useMemo, useRef } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { deleteEach } from '@/cache/deleteEach';
import { useConversationFiles } from '@/files/chat-files/useConversationFiles';
import { useCopy } from '@/i18n/useCopy';
import { hasLoadFailed } from '@/lib/queryStatus';
import { shareFileAs } from '@/platform/files/shareFile';
import { useToast } from '@/ui/notices/useToast';
import { useMultiSelect } from '@/ui/selection/useMultiSelect';
import { downloadLibraryFiles } from '@/work/library/downloadLibraryFiles';
import { dropLibraryFiles, type LibraryFile, workspaceFilesQuery } from '@/work/library/libraryFiles';
import { openFileChat } from '@/work/library/openFileChat';
import { FILE_LIST_QUERIES } from '@/work/library/workListQueries';
import { type WorkspaceFilesFilter, workspaceFileGroups } from './workspaceFileGroups';
import { WORKSPACE_FILES_COPY } from './workspaceFilesCopy';

type Options = Omit<WorkspaceFilesFilter, 'sourceFiles'> & { refreshKey: number };

export function useWorkspaceFiles({ search, kind, source, refreshKey }: Options) {
  const copy = useCopy(WORKSPACE_FILES_COPY);
  const client = useQueryClient();
  const toast = useToast();
  const selection = useMultiSelect();
  const { exit, picked } = selection;
  const list = useQuery(workspaceFilesQuery);
  const { data, isLoading, isFetching, refetch } = list;
  const sourceChat = useConversationFiles(source ?? '');

  useFocusEffect(
    useCallback(() => {
      const { queryKey } = workspaceFilesQuery;
      void client.refetchQueries({ queryKey, stale: true }, { cancelRefetch: false });
      // Leaving the page ends the selection.
      return exit;
    }, [client, exit]),
  );
  const lastRefreshKey = useRef(refreshKey);
  useEffect(() => {
    if (lastRefreshKey.current !== refreshKey) void refetch();
    lastRefreshKey.current = refreshKey;
  }, [refreshKey, refetch]);

  const sourceFiles = useMemo(
    () => (sourceChat.ok ? new Set(sourceChat.files.flatMap(({ file_id }) => file_id ?? [])) : null),
    [sourceChat.ok, sourceChat.files],
  );
  const files = data?.files;
  const groups = useMemo(
    () => workspaceFileGroups(files ?? [], { search, kind, source, sourceFiles }),
    [files, search, kind, source, sourceFiles],
  );
  const showFailure = () => toast.error(copy.fail);

  return {
    groups,
    selection,
    pickedFiles: (files ?? []).filter(({ file_id }) => file_id && picked.has(file_id)),
    hasFailed: hasLoadFailed(list),
    isLoading: isLoading || (groups.length === 0 && sourceChat.loading),
    isFetching,
    refetch: () => void refetch(),

    async share(chosenFiles: readonly LibraryFile[]) {
      const ownerId = session.getUserId();
      const isCurrent = () => session.getUserId() === ownerId;
      try {
        for (const { uri, name, mime } of await downloadLibraryFiles(chosenFiles))
          await shareFileAs(uri, name, mime, isCurrent);
        exit();
      } catch {
        showFailure();
      }
    },
    async remove(chosenFiles: readonly LibraryFile[]) {
      const ids = chosenFiles.flatMap(({ file_id }) => file_id ?? []);
      if (!ids.length) return;
      const refused = await deleteEach(client, ids, {
        edits: [dropLibraryFiles(new Set(ids))],
        deleteItem: (file_id) => api.kbDeleteItem({ file_id }),
        reload: FILE_LIST_QUERIES,
        concurrency: 1,
      });
      if (refused.length) showFailure();
      else exit();
    },
    viewInChat: (fileId: string) =>
      openFileChat(fileId).then((found) => {
        if (!found) toast.info(copy.chatGone);
      }, showFailure),
  };
}
