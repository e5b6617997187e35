/*
 * Changes chats and rooms in the list: pin, move, rename, delete. Most changes go through
 * `optimistic` or `deleteEach`, which take edits for the cache together with the request, so the
 * list changes before the server has answered. Rooms and chats can have the same id, so edits
 * compare `threadKey`. Renaming and deleting also keep state outside the query cache, which has to
 * be put right after a refusal.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { dropFromProject, dropThreads, editThreads } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import { optimistic } from '@/cache/optimistic';
import { forgetConversation } from '@/conversations/messages/forgetConversation';
import {
  CONVERSATION_TITLE_EVENT,
  clearConversationTitleFence,
  markConversationTitleManual,
} from '@/conversations/threads/conversationTitles';
import { chatDeleted, chatsDeletedHere } from '@/conversations/threads/goneChats';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';
import { dropUnsavedTitle, keepUnsavedTitle } from '@/conversations/threads/unsavedTitles';
import { retryWhileMoving } from '@/settings/cross-site/movingChats';
import { isGuestThread } from '@/sharing/membership/chatPeople';

const isSameAs = (thread: ThreadItem) => {
  const key = threadKey(thread);
  return (other: ThreadItem) => threadKey(other) === key;
};

/**
 * The keys are collected once, so checking a long list against many chats takes one lookup per
 * row.
 */
const sameAsAny = (threads: readonly ThreadItem[]) => {
  const keys = new Set(threads.map(threadKey));
  return (other: ThreadItem) => keys.has(threadKey(other));
};

/** Removes the chats from the pages of their projects, while the server is being asked. */
const projectPageEdits = (threads: readonly ThreadItem[]) =>
  threads.flatMap(({ id, project_id }) =>
    project_id ? [dropFromProject(project_id, 'chats', String(id))] : [],
  );

/** Tells the user what a change waits for. */
type Notify = (text: string) => void;

/**
 * The order of the cases matters: a guest's pin is stored with the membership, whatever the kind
 * of the thread. Only the pin of an own chat is retried while chats are being moved.
 */
export const setThreadPinned = (client: QueryClient, thread: ThreadItem, pinned: boolean, notify: Notify) => {
  const id = String(thread.id);
  return optimistic(client, [editThreads(isSameAs(thread), { pinned })], async () => {
    if (isGuestThread(thread)) await api.updateConversationMembership(id, { pinned });
    else if (thread.kind === 'room') await api.setRoomPinned(id, pinned);
    else await retryWhileMoving(() => api.pinConversation(id, pinned), notify);
  });
};

/**
 * The chat leaves the page of its old project at once, but the new project's page isn't edited and
 * has to be reloaded. Moving from `p1` to `p2` therefore reloads both; a missing project is
 * filtered out.
 */
export const setThreadProject = (client: QueryClient, thread: ThreadItem, projectId: string | null) =>
  optimistic(
    client,
    [editThreads(isSameAs(thread), { project_id: projectId }), ...projectPageEdits([thread])],
    () => api.setConversationProject(String(thread.id), projectId),
    [
      ['threads'],
      ['projects'],
      ['bot-conversation', String(thread.id)],
      ...[projectId, thread.project_id].filter(Boolean).map((id) => ['project', id] as const),
    ],
  );

export async function renameThread(client: QueryClient, thread: ThreadItem, title: string, notify: Notify) {
  const id = String(thread.id);
  const showTitleInChat = (shown: string) =>
    CONVERSATION_TITLE_EVENT.emit({ conversationId: id, title: shown, manual: true });
  // Marked as manual before the request starts, and undone below if the request fails.
  markConversationTitleManual(id);
  showTitleInChat(title);
  try {
    await optimistic(client, [editThreads(isSameAs(thread), { title })], () =>
      retryWhileMoving(() => api.renameConversation(id, title), notify),
    );
    dropUnsavedTitle(id);
  } catch (error) {
    // The typed title is kept so that it isn't lost, while the open chat goes back to the title it
    // had before the call.
    keepUnsavedTitle(id, title);
    clearConversationTitleFence(id);
    showTitleInChat(thread.title ?? '');
    throw error;
  }
}

/**
 * Nothing is shown in advance here. The name is saved first, and the lists are then refreshed one
 * after the other; an error goes to the caller.
 */
export async function renameBot(client: QueryClient, thread: ThreadItem, name: string) {
  await api.renameConversation(String(thread.id), name);
  for (const kind of ['threads', 'bots', 'bot-conversation'] as const) {
    await client.invalidateQueries({ queryKey: [kind] });
  }
}

/** The chats stay in the list of chats. */
export const removeFromProjects = (
  client: QueryClient,
  threads: readonly ThreadItem[],
  onRefused?: (reason: unknown) => void,
) =>
  deleteEach(client, threads, {
    onRefused,
    edits: [editThreads(sameAsAny(threads), { project_id: null }), ...projectPageEdits(threads)],
    deleteItem: ({ id }) => api.setConversationProject(String(id), null),
    reload: [['threads'], ['projects'], ['project'], ['bot-conversation']],
  });

/**
 * Rooms are left out, because a room with the id 7 would otherwise mark chat 7 as deleted.
 */
const chatIds = (threads: readonly ThreadItem[]) =>
  threads.flatMap(({ kind, id }) => (kind === 'room' ? [] : String(id)));

/**
 * Resolves with the threads that the server refused to delete, so an empty list means success. A
 * refusal doesn't reject; `onRefused` receives the reason.
 */
export async function deleteThreads(
  client: QueryClient,
  threads: readonly ThreadItem[],
  onRefused?: (reason: unknown) => void,
): Promise<readonly ThreadItem[]> {
  // Added before the requests, so the chats already count as deleted here while the server is
  // being asked.
  chatsDeletedHere.set(new Set([...chatsDeletedHere.get(), ...chatIds(threads)]));
  const refused = await deleteEach(client, threads, {
    onRefused,
    edits: [dropThreads(sameAsAny(threads)), ...projectPageEdits(threads)],
    // A room is only hidden from the list, while a chat is deleted.
    deleteItem: ({ kind, id }) =>
      kind === 'room' ? api.hideRoomThread(String(id)) : api.deleteConversation(String(id)),
    afterEach({ kind, id }) {
      if (kind === 'room') return;
      chatDeleted.emit(String(id));
      void forgetConversation(client, String(id));
    },
    reload: [['threads'], ['bots'], ['projects'], ['project']],
  });
  const remaining = chatIds(refused);
  // The set is read again because other deletions may have changed it meanwhile. If it holds 1, 2
  // and 3 and the server refused 3, then 1 and 2 remain.
  chatsDeletedHere.set(new Set([...chatsDeletedHere.get()].filter((id) => !remaining.includes(id))));
  return refused;
}

/**
 * For callers that want an error instead of a list: the reason given to `onRefused` is kept and
 * thrown once the deletion has finished.
 */
export async function deleteThread(client: QueryClient, thread: ThreadItem): Promise<void> {
  let reason: unknown;
  const refused = await deleteThreads(client, [thread], (error) => {
    reason = error;
  });
  if (refused.length) throw reason;
}
