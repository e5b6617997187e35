import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { Project, ProjectChat } from '@/api/endpoints/work/projects';
import { deleteThreads, unfileThreads } from '@/chat/menus/threadChanges';
import { useStreamingConversationIds } from '@/conversations/activity/useChatActivity';
import { threadIn } from '@/conversations/threads/threadIn';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/toast/ToastProvider';
import { projectChatRows } from './projectChatRows';

const NONE: readonly never[] = [];

/** The chats of a project, and what can be done with them. */
export function useProjectChats({ id: projectId, chats = NONE }: Project) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const toast = useToast();
  // The sidebar reads the list.
  const { data: page } = useQuery({ ...threadsQuery, enabled: false });
  const streaming = useStreamingConversationIds();
  const rows = useMemo(
    () => projectChatRows(chats ?? NONE, page?.threads ?? NONE, streaming),
    [chats, page, streaming],
  );

  const threadsOf = (picked: readonly ProjectChat[]) =>
    picked.map(
      ({ id }): ThreadItem => ({
        ...(threadIn(page, id) ?? { id, kind: 'chat' }),
        project_id: projectId,
      }),
    );
  const tell = (failed: readonly unknown[], picked: readonly unknown[], one: TextKey, several: TextKey) => {
    if (failed.length) toast.error(t(picked.length === 1 ? one : several, { count: failed.length }));
  };
  return {
    rows,
    async takeOut(picked: readonly ProjectChat[]) {
      const failed = await unfileThreads(client, threadsOf(picked));
      tell(failed, picked, 'common.saveFailed', 'select.moveFailed');
    },
    async remove(picked: readonly ProjectChat[]) {
      const failed = await deleteThreads(client, threadsOf(picked));
      tell(failed, picked, 'common.deleteFailed', 'select.failed');
    },
  };
}
