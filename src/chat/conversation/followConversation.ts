/*
 * Keeps an open chat's role, kind, title and project chip in step with two sources: the cached
 * thread list and the chat's own record from the server. The list row is applied first because it
 * needs no request; the record follows through a query observer and goes through applyRecord once
 * for each new object. Changes in the list, a return to the screen and the end of a reply only
 * cause a refetch, so what they bring arrives through the record. Follow-up requests check that
 * the chat is still shown before their result is used.
 */
import { QueryObserver, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Conversation } from '@/api/records/conversation';
import { queryClient } from '@/cache/queryClient';
import { retryUntilAnswered } from '@/cache/queryRetries';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { applyContext } from '@/chat/state/conversationContext';
import { isTempChat } from '@/chat/state/conversationKind';
import { showProject } from '@/chat/state/conversationState';
import { perChat } from '@/chat/state/perChat';
import { isLive, onLiveChange } from '@/chat/state/run';
import { isGuestChat, noteGuestChat } from '@/conversations/threads/goneChats';
import { threadIn } from '@/conversations/threads/threadIn';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { chatRole, type RoleFacts } from '@/sharing/membership/chatRole';

/** Milliseconds after a reply at which the chat's record is read again: the server sets the title late. */
const REREAD_AFTER_MS = [3000, 17_000];

/** The account's main chat, which is known by its id once the server has been asked. */
const mainConversationIds = new Set<string>();

/**
 * Without a role from the facts, the role and the guest note of the chat stay as they were.
 */
function applyRole(chat: OpenChat, facts: RoleFacts) {
  const role = chatRole(facts);
  if (!role) return;
  chat.memberRole.set(role);
  noteGuestChat(chat.conversationId.get(), isGuestRole(role));
}

/**
 * Works from the cache alone. A row of kind 'ai', or an id that applyRecord has already found to
 * be the main chat, settles the kind as not temporary; a missing row leaves title and context
 * untouched.
 */
function applyThread(chat: OpenChat) {
  const id = chat.conversationId.get();
  const thread = threadIn(queryClient.getQueryData(threadsQuery.queryKey), id);
  applyRole(chat, { thread: thread?.kind === 'chat' ? thread : undefined, wasGuest: isGuestChat(id) });
  if (mainConversationIds.has(id) || thread?.kind === 'ai') chat.tempKind.set(false);
  if (thread?.kind !== 'chat') return;
  chat.tempKind.set(true);
  applyContext(chat, {
    title: thread.title ?? null,
    app_id: thread.app_id ?? null,
    context_kind: thread.context_kind ?? null,
    context_resource_id: thread.context_resource_id ?? null,
  });
}

/** Returns false for the main chat, true for a temporary one, and null for chats with bots or if unknown. */
async function isTemporary({ id, kind }: Conversation, isWanted: () => boolean): Promise<boolean | null> {
  if (kind === 'ai') return false;
  if (kind === 'chat') return true;
  if (kind) return null;
  // Only a record without a kind needs this request. With main id 'a', a record 'b' gives true; if
  // the request fails, main is null and so is the result, meaning unknown.
  const main = await retryUntilAnswered(() => api.mainConversation(), isWanted).catch(() => null);
  return main && main.id !== id;
}

async function applyRecord(chat: OpenChat, record: Conversation) {
  const isShown = stillShown(chat);
  chat.record.set(record);
  applyRole(chat, { access: record.access ?? null });
  if (record.incognito) chat.incognitoFlagged.set(true);
  void showProjectName(chat, record.project_id);
  const isTemp = await isTemporary(record, isShown);
  if (!isShown()) return;
  if (isTemp === false) mainConversationIds.add(record.id);
  chat.tempKind.set(isTemp);
  if (isTempChat(chat)) applyContext(chat, record);
}

/**
 * Holds the latest project asked for, so that a lookup still running for an earlier one can tell
 * that it is outdated.
 */
const requestedProject = perChat(() => ({ projectId: null as string | null }));

async function showProjectName(chat: OpenChat, projectId: string | null = null) {
  const before = chat.projectChip.get();
  requestedProject(chat).projectId = projectId;
  if (!projectId) return showProject(chat, null);
  if (before?.id === projectId) return;
  const isShown = stillShown(chat);
  // If the project changes from A to B while A is being looked up, the first condition drops A's
  // answer. The second drops it when the chip was changed by something else in the meantime.
  const isNewest = () =>
    requestedProject(chat).projectId === projectId && chat.projectChip.get() === before && isShown();
  const project = await retryUntilAnswered(() => api.getProject(projectId), isNewest).catch(() => null);
  if (project && isNewest()) showProject(chat, { id: project.id, name: project.name ?? '' });
}

/**
 * Calls `onChange` when the chat disappears from the thread list, or when its role or project changes there.
 * Incognito chats are never listed.
 */
function onListingChange(chat: OpenChat, onChange: () => void): () => void {
  const rowIn = (page: ThreadsPage | undefined) => threadIn(page, chat.conversationId.get());
  // Disabled, so this observer only watches the cached list and doesn't fetch it by itself.
  const list = new QueryObserver(queryClient, { ...threadsQuery, enabled: false });
  let before = rowIn(list.getCurrentResult().data);
  let readAt = list.getCurrentResult().dataUpdatedAt;
  return list.subscribe(({ data, dataUpdatedAt }) => {
    const row = rowIn(data);
    // A chat that wasn't listed before isn't missing, since a fresh one may not have reached the
    // list yet. An incognito chat counts as missing each time.
    const isMissing = !row && (before !== undefined || isIncognito(chat));
    const hasChanged =
      row && before && (row.share_role !== before.share_role || row.project_id !== before.project_id);
    // The observer also reports changes of fetch status. Those leave the timestamp as it was and
    // must not cause a reread.
    if ((isMissing || hasChanged) && dataUpdatedAt !== readAt) onChange();
    before = row;
    readAt = dataUpdatedAt;
  });
}

export const recordQuery = (id: string) =>
  queryOptions({
    queryKey: ['bot-conversation', id],
    queryFn: () => api.getConversation(id, { throwOnError: true }),
    refetchOnMount: 'always',
  });

/** Keeps title, role and project up to date, from the list of chats and from the server. */
export function followConversation(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return void showProjectName(chat, chat.parameters.get().project?.trim());
  const id = chat.conversationId.get();
  applyThread(chat);
  const observer = new QueryObserver(queryClient, recordQuery(id));
  let applied: Conversation | null = null;
  // Compares by identity: by default the query keeps the same object when a refetch brings equal
  // data, so an unchanged record isn't applied again.
  const applyNew = (record: Conversation | null | undefined) => {
    if (!record || record === applied) return;
    applied = record;
    void applyRecord(chat, record);
  };
  // Joins a request that is already running instead of cancelling and restarting it.
  const reread = () => void observer.refetch({ cancelRefetch: false });
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const unsubscribe = combineUnsubscribes(
    onListingChange(chat, reread),
    observer.subscribe(({ data }) => applyNew(data)),
    chat.screenFocused.subscribe(() => chat.screenFocused.get() && reread()),
    onLiveChange(chat, () => {
      // Acts only when the run ends: one reread at once, then one after 3 and one after 17
      // seconds.
      if (isLive(chat)) return;
      reread();
      for (const ms of REREAD_AFTER_MS) timers.add(setTimeout(reread, ms));
    }),
  );
  // A record that is already cached is applied right away, without waiting for the observer to
  // report something.
  applyNew(observer.getCurrentResult().data);
  return () => {
    for (const timer of timers) clearTimeout(timer);
    unsubscribe();
  };
}
