import { useQueryClient } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useMemo } from 'react';
import {
  deleteThread,
  deleteThreads,
  renameThread,
  setThreadPinned,
  setThreadProject,
} from '@/chat/menus/threadChanges';
import { openChatById } from '@/chat/requests/chatRoutes';
import { isBotThread, type ThreadItem } from '@/conversations/threads/threadRecords';
import { userErrorMessage } from '@/i18n/errorWording';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { asHref, openAppSection } from '@/navigation/openRoutes';
import { leaveConversation } from '@/sharing/membership/leaveConversation';
import { useToast } from '@/ui/notices/useToast';
import { placeOfThread } from '../drawerPlaces';
import { setFolderOpen } from '../projects/useOpenFolders';
import type { DrawerNavigation } from '../useDrawerNavigation';

function openThread(thread: ThreadItem) {
  const { kind, id, title, unread, first_unread } = thread;
  // `navigate` doesn't open the same chat twice after a double click.
  if (isBotThread(thread)) {
    return router.navigate(asHref({ pathname: '/chat/[id]', params: { id: String(id) } }));
  }
  if (kind === 'room') {
    return openAppSection({ pathname: '/(tabs)/room', params: { rid: String(id), title: title ?? '' } });
  }
  openChatById(String(id), (kind === 'ai' && unread && first_unread) || '');
}

export function useThreadActions(navigation: DrawerNavigation, userId: string) {
  const { leave, leaveForNewChat, isAt } = navigation;
  const client = useQueryClient();
  const toast = useToast();
  const { t } = useTranslation();

  return useMemo(() => {
    const reportFailure = async (change: Promise<unknown>, failure: TextKey) => {
      try {
        await change;
      } catch (reason) {
        toast.error(userErrorMessage(reason, t(failure)), t(failure));
      }
    };
    /** False for rooms: they are only hidden from the list, so their page may stay open. */
    const mustLeave = (thread: ThreadItem) => thread.kind !== 'room' && isAt(placeOfThread(thread));

    return {
      open(thread: ThreadItem) {
        leave(() => openThread(thread), placeOfThread(thread));
      },
      togglePin: (thread: ThreadItem) =>
        reportFailure(setThreadPinned(client, thread, !thread.pinned, toast.show), 'common.saveFailed'),
      rename: (thread: ThreadItem, title: string) =>
        reportFailure(renameThread(client, thread, title, toast.show), 'common.saveFailed'),
      addToProject(thread: ThreadItem, projectId: string) {
        setFolderOpen(projectId, true);
        return reportFailure(setThreadProject(client, thread, projectId), 'common.saveFailed');
      },
      removeFromProject: (thread: ThreadItem) =>
        reportFailure(setThreadProject(client, thread, null), 'common.saveFailed'),
      leaveChat: (thread: ThreadItem) =>
        reportFailure(
          leaveConversation(client, String(thread.id), userId).then(() => {
            if (mustLeave(thread)) leaveForNewChat();
          }),
          'chatMembers.leaveFailed',
        ),
      async remove(thread: ThreadItem) {
        if (mustLeave(thread)) leaveForNewChat();
        await reportFailure(deleteThread(client, thread), 'common.deleteFailed');
      },
      async removeMany(threads: readonly ThreadItem[]) {
        if (!threads.length) return;
        if (threads.some(mustLeave)) leaveForNewChat();
        const failed = await deleteThreads(client, threads);
        if (failed.length) toast.error(t('select.failed', { count: failed.length }));
      },
    };
  }, [client, toast, t, leave, leaveForNewChat, isAt, userId]);
}

export type ThreadActions = ReturnType<typeof useThreadActions>;
