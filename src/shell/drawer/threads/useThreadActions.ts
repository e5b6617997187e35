import { useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { isBotThread, type ThreadItem } from '@/conversations/threads/threadRecords';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { openAppSection, openBotChat } from '@/navigation/openRoutes';
import { leaveConversation } from '@/sharing/membership/leaveConversation';
import { useToast } from '@/ui/toast/ToastProvider';
import { placeOfThread } from '../drawerPlaces';
import { setFolderOpen } from '../projects/useOpenFolders';
import type { DrawerNavigation } from '../useDrawerNavigation';
import { deleteThreads, renameThread, setThreadPinned, setThreadProject } from './threadChanges';

const NO_CHAT_PARAMS = { temp: '', draftKey: '', project: '', focusRun: '' };

function openThread({ kind, id, title, unread, first_unread }: ThreadItem) {
  if (kind === 'room') {
    return openAppSection({ pathname: '/(tabs)/room', params: { rid: String(id), title: title ?? '' } });
  }
  const focusMsg = (kind === 'ai' && unread && first_unread) || '';
  openAppSection({ pathname: '/(tabs)/assistant', params: { ...NO_CHAT_PARAMS, id: String(id), focusMsg } });
}

/** What the user can do with threads. A failure is told in a notice. */
export function useThreadActions(navigation: DrawerNavigation, ownId: string) {
  const { leave, leaveForPage, leaveForNewChat, isAt } = navigation;
  const client = useQueryClient();
  const toast = useToast();
  const { t } = useTranslation();

  return useMemo(() => {
    const orSay = async (change: Promise<unknown>, failure: TextKey) => {
      try {
        await change;
      } catch {
        toast.error(t(failure));
      }
    };
    const isOpen = (thread: ThreadItem) => thread.kind !== 'room' && isAt(placeOfThread(thread));

    return {
      open(thread: ThreadItem) {
        const place = placeOfThread(thread);
        if (!isBotThread(thread)) return leave(() => openThread(thread), place);
        leaveForPage(() => {
          if (!isAt(place)) openBotChat(thread.id);
        }, place);
      },
      togglePin: (thread: ThreadItem) =>
        orSay(setThreadPinned(client, thread, !thread.pinned), 'common.saveFailed'),
      rename: (thread: ThreadItem, title: string) =>
        orSay(renameThread(client, thread, title), 'common.saveFailed'),
      file(thread: ThreadItem, projectId: string) {
        setFolderOpen(projectId, true);
        return orSay(setThreadProject(client, thread, projectId), 'common.saveFailed');
      },
      unfile: (thread: ThreadItem) => orSay(setThreadProject(client, thread, null), 'common.saveFailed'),
      leaveChat: (thread: ThreadItem) =>
        orSay(
          leaveConversation(client, String(thread.id), ownId).then(() => {
            if (isOpen(thread)) leaveForNewChat();
          }),
          'chatMembers.leaveFailed',
        ),
      async remove(thread: ThreadItem) {
        if (isOpen(thread)) leaveForNewChat();
        const failed = await deleteThreads(client, [thread]);
        if (failed.length) toast.error(t('common.deleteFailed'));
      },
      async removeMany(threads: readonly ThreadItem[]) {
        if (!threads.length) return;
        if (threads.some(isOpen)) leaveForNewChat();
        const failed = await deleteThreads(client, threads);
        if (failed.length) toast.error(t('select.failed', { count: failed.length }));
      },
    };
  }, [client, toast, t, leave, leaveForPage, leaveForNewChat, isAt, ownId]);
}

export type ThreadActions = ReturnType<typeof useThreadActions>;
