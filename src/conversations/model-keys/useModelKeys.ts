/*
 * Loads a user's model keys through one cached query and edits that cached list after a key is
 * stored or forgotten. The hook and the edits meet at the same cache entry through the owner's id,
 * so callers must pass the id the hook reads from the session. An edit leaves an absent list
 * absent.
 */
import { type QueryClient, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ModelKey } from '@/api/endpoints/account/modelKeys';
import { session } from '@/api/session/session';
import { showAnswer } from '@/cache/showAnswer';
import { useCnSite } from '@/conversations/models/mainlandSite';
import { defaultSelectionKey } from '@/conversations/threads/chatSelections';

export type { ModelKey };

const STALE_AFTER_MS = 600_000;
/**
 * One shared array, so that `items` keeps its identity between renders while keys are unavailable.
 */
const NO_KEYS: readonly ModelKey[] = [];

export const modelKeysQueryKey = (ownerId: string) => ['model-keys', ownerId] as const;

export function useModelKeys() {
  const mainland = useCnSite();
  const ownerId = session.getUserId() ?? '';
  /** Whether the server is asked for keys at all. */
  const isOffered = ownerId !== '' && !mainland;
  const query = useQuery({
    queryKey: modelKeysQueryKey(ownerId),
    queryFn: ({ signal }) => api.listModelKeys({ ownerId, signal }),
    enabled: isOffered,
    staleTime: STALE_AFTER_MS,
    retry: 1,
  });
  /** Whether the server lets this user have keys. */
  const enabled = isOffered && query.data?.enabled === true;
  // Cached items are hidden as soon as `enabled` is false, for example when the region changes to
  // the mainland.
  return { isOffered, enabled, items: (enabled && query.data?.items) || NO_KEYS, query };
}

type KeyList = Awaited<ReturnType<typeof api.listModelKeys>>;

const editKeys = (
  client: QueryClient,
  ownerId: string,
  edit: (items: KeyList['items']) => KeyList['items'],
) =>
  showAnswer<KeyList>(
    client,
    modelKeysQueryKey(ownerId),
    (list) => list && { ...list, items: edit(list.items) },
  );

/**
 * A key with a known id is replaced at its position; a new one goes to the end.
 */
export const storeModelKey = (client: QueryClient, ownerId: string, key: ModelKey) =>
  editKeys(client, ownerId, (items) =>
    items.some(({ id }) => id === key.id)
      ? items.map((item) => (item.id === key.id ? key : item))
      : [...items, key],
  );

export const availableModelsKey = (ownerId: string, keyId: string) =>
  ['model-key-available', ownerId, keyId] as const;

export async function forgetModelKey(client: QueryClient, ownerId: string, keyId: string) {
  await editKeys(client, ownerId, (items) => items.filter(({ id }) => id !== keyId));
  // This entry has its own query key, so the edit of the list doesn't reach it.
  client.removeQueries({ queryKey: availableModelsKey(ownerId, keyId) });
  // The default for new chats may be a model of this key.
  void client.invalidateQueries({ queryKey: defaultSelectionKey(ownerId) });
}
