import { useQuery } from '@tanstack/react-query';
import { threadIn } from '@/conversations/threads/threadIn';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useCopy } from '@/i18n/useCopy';
import { isSharedThread } from './chatPeople';

const COPY = {
  'zh-CN': { forAll: '共享的对话会从所有成员那里删除。' },
  'zh-TW': { forAll: '共享的對話會從所有成員那裡刪除。' },
  en: { forAll: 'Shared chats are deleted for everyone in them.' },
};

/**
 * The text below the question whether to delete chats: the name of a single chat, and whether others lose it,
 * too.
 */
export function useDeletionNote(ids: readonly string[], name?: string): string {
  const { forAll } = useCopy(COPY);
  const select = (page: ThreadsPage) =>
    ids.some((id) => {
      const thread = threadIn(page, id);
      return thread !== undefined && isSharedThread(thread);
    });
  const { data: isShared } = useQuery({ ...threadsQuery, enabled: false, select });
  return [name, isShared && forAll].filter(Boolean).join('\n');
}
