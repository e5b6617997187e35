/*
 * Gives the rows for a project's chats, and the actions to delete them or take them out of the
 * project. The rows combine the project's own chats with the cached thread list and the replies
 * running on this device. Both actions are built by one function, which turns picked chats into
 * threads, passes them on and reports refusals.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { Project, ProjectChat } from '@/api/endpoints/work/projects';
import { deleteThreads, removeFromProjects } from '@/chat/menus/threadChanges';
import { useStreamingConversationIds } from '@/conversations/activity/useChatActivity';
import { threadIn } from '@/conversations/threads/threadIn';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { userErrorMessage } from '@/i18n/errorWording';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';
import { projectChatRows } from './projectChatRows';

/**
 * One constant array, because a new one on each render would make `useMemo` compute the rows again
 * every time.
 */
const NONE: readonly never[] = [];

export function useProjectChats({ id: projectId, chats = NONE }: Project) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  // Reads only the cache; the drawer fetches this list.
  const { data: page } = useQuery({ ...threadsQuery, enabled: false });
  const streaming = useStreamingConversationIds();
  const rows = useMemo(
    () => projectChatRows(chats ?? NONE, page?.threads ?? NONE, streaming),
    [chats, page, streaming],
  );

  // A chat that isn't in the cached list gets a minimal thread made from its id. The project id is
  // set in either case, since the list can lack it or hold an older one.
  const threadsOf = (picked: readonly ProjectChat[]) =>
    picked.map(
      ({ id }): ThreadItem => ({
        ...(threadIn(page, id) ?? { id, kind: 'chat' }),
        project_id: projectId,
      }),
    );
  const changeChats =
    (changeThreads: typeof deleteThreads, oneFailed: TextKey, severalFailed: TextKey) =>
    async (picked: readonly ProjectChat[]) => {
      let lastFailure: unknown;
      const refused = await changeThreads(client, threadsOf(picked), (failure) => {
        lastFailure = failure;
      });
      // An empty list means that every chat was changed, so no message is shown.
      if (!refused.length) return;
      // Goes by how many were picked, not by how many failed: one of one shows the reason, one of
      // three shows the count 1.
      const isOne = picked.length === 1;
      toast.error(
        isOne ? userErrorMessage(lastFailure, t(oneFailed)) : t(severalFailed, { count: refused.length }),
        t(oneFailed),
      );
    };
  return {
    rows,
    removeFromProject: changeChats(removeFromProjects, 'common.saveFailed', 'select.moveFailed'),
    deleteChats: changeChats(deleteThreads, 'common.deleteFailed', 'select.failed'),
  };
}
