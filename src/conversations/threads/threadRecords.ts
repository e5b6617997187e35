import type { ThreadItem } from '@/api/records/threads';

export type { ThreadItem, ThreadsPage } from '@/api/records/threads';

const BOT_KINDS: readonly unknown[] = ['bot', 'bot_dm', 'bot_group'];
const LISTED_KINDS: readonly unknown[] = ['chat', 'room', 'ai', ...BOT_KINDS];

/** A conversation and a room may have the same id. */
export const threadKey = ({ kind, id }: Pick<ThreadItem, 'kind' | 'id'>) => `${kind}:${id}`;

export const isBotThread = (thread: { readonly kind?: string | null } | null | undefined): boolean =>
  BOT_KINDS.includes(thread?.kind);

/** Chats of apps and files are opened from there, not from the sidebar. */
const belongsToAppOrFile = (thread: ThreadItem) =>
  thread.kind === 'chat' && Boolean(thread.app_id || thread.context_kind);

export const sidebarThreads = (threads: readonly ThreadItem[]): ThreadItem[] =>
  threads.filter(
    (thread) => thread.id !== '' && LISTED_KINDS.includes(thread.kind) && !belongsToAppOrFile(thread),
  );
