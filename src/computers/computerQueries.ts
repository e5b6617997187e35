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

const LIST_MS = 15_000;
/** As long as somebody looks at the list. */
export const LIST_AGAIN_MS = 30_000;

/** The linked computers, also those that are offline, and what a new chat may use of them. */
export const registeredComputersQuery = queryOptions({
  queryKey: ['local-devices', 'registered'],
  queryFn: ({ signal }) => api.listLocalDevices(true, { signal, timeoutMs: LIST_MS }),
  staleTime: 5000,
});

/** What one chat may use. */
export const conversationComputersQuery = (conversationId: string) =>
  queryOptions({
    queryKey: ['conversation-computers', conversationId],
    queryFn: () => api.getConversationComputers(conversationId),
  });

/** The linked computers with the state of the cloud computer. */
export const computerStateQuery = (userId: string) =>
  queryOptions({
    queryKey: ['computer', userId],
    queryFn: ({ signal }) => api.getComputer(signal),
    retry: false,
  });

/**
 * The devices of the shared list, or the account's default: who knows one of them leaves the other. It stays as old
 * as it was, and what nobody has read yet isn't begun with half of it.
 */
export const editRegisteredComputers = (news: Partial<LocalDevicesReply>) => {
  const { queryKey } = registeredComputersQuery;
  const updatedAt = queryClient.getQueryState(queryKey)?.dataUpdatedAt;
  queryClient.setQueryData(queryKey, (known) => known && { ...known, ...news }, { updatedAt });
};

/** Shows a renamed or removed computer so on all pages, before the server is asked again. */
export function editComputers(userId: string, edit: (devices: readonly LocalDevice[]) => LocalDevice[]) {
  const edited = <Reply extends LocalDevicesReply | ComputerState>(reply: Reply | undefined) =>
    reply?.devices ? { ...reply, devices: edit(reply.devices) } : reply;
  queryClient.setQueryData(registeredComputersQuery.queryKey, edited);
  queryClient.setQueryData(computerStateQuery(userId).queryKey, edited);
  void queryClient.invalidateQueries({ queryKey: ['local-devices'] });
  void queryClient.invalidateQueries({ queryKey: ['computer', userId] });
}

/** What the server has taken, also when an older answer is still on its way. */
export const showSavedComputers = (conversationId: string, choice: ConversationComputers) =>
  showAnswer(queryClient, conversationComputersQuery(conversationId).queryKey, choice);
