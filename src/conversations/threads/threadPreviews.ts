import { oneLine } from '@/lib/oneLine';
import { timestampMillis } from '@/lib/timestamps';
import { contentText } from '../transcript/contentText';
import type { ThreadItem, ThreadsPage } from './threadRecords';

/** The last message of a chat, as the list of chats shows it. */
export type ThreadPreview = { content: unknown; at: string };

export function replacesPreview(current: ThreadPreview | undefined, next: ThreadPreview): boolean {
  const isOlder = current !== undefined && timestampMillis(next.at) < timestampMillis(current.at);
  return !isOlder;
}

/** Null if the list already contains this message or a newer one. */
function withPreview(thread: ThreadItem, preview: ThreadPreview): ThreadItem | null {
  const [listedAt, previewAt] = [timestampMillis(thread.last_at), timestampMillis(preview.at)];
  if (listedAt >= previewAt) return null;
  const text = contentText(preview.content);
  // If a time is missing, the same text means the same message.
  const isSameText = oneLine(contentText(thread.last_msg)) === oneLine(text);
  if (isSameText && (Number.isNaN(previewAt) || !thread.last_at)) return null;
  return { ...thread, last_msg: text, last_at: preview.at };
}

/** `outdatedIds` are the ids of previews that the list already contains. */
export function withThreadPreviews(
  page: ThreadsPage,
  previews: ReadonlyMap<string, ThreadPreview>,
): { page: ThreadsPage; outdatedIds: readonly string[] } {
  const outdatedIds: string[] = [];
  const next = changeThreads(page, (thread, id) => {
    const preview = previews.get(id);
    if (!preview) return thread;
    const previewed = withPreview(thread, preview);
    if (!previewed) outdatedIds.push(id);
    return previewed ?? thread;
  });
  return { page: next, outdatedIds };
}

const isReplying = ({ is_streaming, replying, replying_bot }: ThreadItem) =>
  Boolean(is_streaming || replying || replying_bot);

export const withIdleThreads = (page: ThreadsPage, isIdle: (id: string) => boolean): ThreadsPage =>
  changeThreads(page, (thread, id) =>
    isReplying(thread) && isIdle(id)
      ? { ...thread, is_streaming: false, replying: false, replying_bot: null }
      : thread,
  );

export function withReadThreads(page: ThreadsPage, isRead: (id: string) => boolean): ThreadsPage {
  let read = 0;
  const next = changeThreads(page, (thread, id) => {
    if (!thread.unread || !isRead(id)) return thread;
    read += thread.unread;
    return { ...thread, unread: 0 };
  });
  return read && next.unread_total ? { ...next, unread_total: Math.max(0, next.unread_total - read) } : next;
}

/** Rooms are left out, because a room may have the same id as a conversation. */
function changeThreads(
  page: ThreadsPage,
  change: (thread: ThreadItem, id: string) => ThreadItem,
): ThreadsPage {
  const threads = page.threads.map((thread) =>
    thread.kind === 'room' ? thread : change(thread, String(thread.id)),
  );
  return threads.some((thread, index) => thread !== page.threads[index]) ? { ...page, threads } : page;
}
