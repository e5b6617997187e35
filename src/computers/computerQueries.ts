/*
 * Defines the cached requests about computers and the ways to change their answers locally. Linked
 * computers are held in two caches, the registered list and the user's computer state, so a change
 * to them has to reach both. Screens read through the query definitions, and the edit functions
 * reuse the same keys.
 */
import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type {
  ComputerState,
  ConversationComputers,
  LocalDevice,
  LocalDevicesReply,
} from '@/api/endpoints/devices/computers';
import { queryClient } from '@/cache/queryClient';
import { showAnswer } from '@/cache/showAnswer';

const LIST_TIMEOUT_MS = 15_000;
export const LIST_POLL_MS = 30_000;

/**
 * The key starts with "local-devices", so invalidating that prefix reaches this query, too.
 */
export const registeredComputersQuery = queryOptions({
  queryKey: ['local-devices', 'registered'],
  queryFn: ({ signal }) => api.listLocalDevices({ includeOffline: true, signal, timeoutMs: LIST_TIMEOUT_MS }),
  staleTime: 5000,
});

export const conversationComputersQuery = (conversationId: string) =>
  queryOptions({
    queryKey: ['conversation-computers', conversationId],
    // Takes no abort signal, unlike the other two, so cancelling this query doesn't stop its
    // request.
    queryFn: () => api.getConversationComputers(conversationId),
  });

export const computerStateQuery = (userId: string) =>
  queryOptions({
    queryKey: ['computer', userId],
    queryFn: ({ signal }) => api.getComputer(signal),
    retry: false,
  });

/**
 * Updates only the given fields of the cached answer, which is still refetched when it was due. An empty cache
 * stays empty rather than getting half an answer.
 */
export const editRegisteredComputers = (changedFields: Partial<LocalDevicesReply>) => {
  const { queryKey } = registeredComputersQuery;
  const updatedAt = queryClient.getQueryState(queryKey)?.dataUpdatedAt;
  queryClient.setQueryData(queryKey, (cached) => cached && { ...cached, ...changedFields }, { updatedAt });
};

/**
 * `edit` must return a new array and leave the cached one unchanged. Answers without `devices`
 * pass through as they are. Both caches are then invalidated, so the server's answer replaces the
 * local edit; the caller doesn't wait for that.
 */
export function editComputers(userId: string, edit: (devices: readonly LocalDevice[]) => LocalDevice[]) {
  const edited = <Reply extends LocalDevicesReply | ComputerState>(reply: Reply | undefined) =>
    reply?.devices ? { ...reply, devices: edit(reply.devices) } : reply;
  queryClient.setQueryData(registeredComputersQuery.queryKey, edited);
  queryClient.setQueryData(computerStateQuery(userId).queryKey, edited);
  void queryClient.invalidateQueries({ queryKey: ['local-devices'] });
  void queryClient.invalidateQueries({ queryKey: ['computer', userId] });
}

export const showSavedComputers = (conversationId: string, choice: ConversationComputers) =>
  showAnswer(queryClient, conversationComputersQuery(conversationId).queryKey, choice);
