/*
 * Deletes stored items on the server, then brings the caches into line. The items that went
 * through are first taken out of the cached usage, and afterwards the affected lists are
 * invalidated so that the server's own figures replace the local ones. Items that failed are
 * returned to the caller and stay in the cache.
 */
import type { QueryClient, QueryKey } from '@tanstack/react-query';
import type { StorageItem, StorageUsage } from '@/api/endpoints/account/usage';
import { ignoreGone, retryOnce } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { storageUsageQuery } from '@/cache/account/storageUsageQuery';
import { showAnswer } from '@/cache/showAnswer';
import { forgetConversation } from '@/conversations/messages/forgetConversation';
import { runEach } from '@/lib/runEach';
import { holdAppUpdateWhile } from '@/update/calm/holds';
import { APP_LIST_QUERIES, FILE_LIST_QUERIES } from '@/work/library/workListQueries';
import { itemKey, kindOf, withoutItems } from './storedItems';

/** Other cached lists that contain stored items, by kind of item. */
const LISTS_BY_KIND = new Map<string | null | undefined, readonly QueryKey[]>([
  ['app', APP_LIST_QUERIES],
  ['file', FILE_LIST_QUERIES],
  ['attachment', FILE_LIST_QUERIES],
  ['imported_chat', [['threads']]],
]);

/** Resolves to the items that couldn't be deleted. */
export async function deleteStored(
  client: QueryClient,
  ownerId: string,
  items: readonly StorageItem[],
): Promise<readonly StorageItem[]> {
  // Checks the user before each item, since the session can change during a long run. Throwing
  // marks the item as refused, as does an error that `ignoreGone` passes on.
  const remove = async (item: StorageItem) => {
    const kind = kindOf(item);
    if (!kind || session.getUserId() !== ownerId) throw new Error('Not to be deleted');
    await retryOnce(() => kind.remove(item.id, ownerId)).catch(ignoreGone);
  };
  const refused = await holdAppUpdateWhile(() => runEach(items, remove));
  // Another user has signed in, so the cache no longer belongs to `ownerId`.
  if (session.getUserId() !== ownerId) return refused;

  // Compares by object identity, so `refused` must hold the very objects from `items`, not copies.
  const deleted = items.filter((item) => !refused.includes(item));
  for (const { kind, id } of deleted) {
    if (kind === 'imported_chat') void forgetConversation(client, id);
  }
  const { queryKey } = storageUsageQuery(ownerId);
  const deletedKeys = new Set(deleted.map(itemKey));
  await showAnswer<StorageUsage>(
    client,
    queryKey,
    (storage) => storage && withoutItems(storage, deletedKeys),
  );
  // A set, so that ten deleted apps refresh the app lists once. Kinds without an entry, such as
  // notes, refresh the usage alone, which happens even if nothing was deleted.
  const kinds = new Set(deleted.map(({ kind }) => kind));
  for (const key of [queryKey, ...[...kinds].flatMap((kind) => LISTS_BY_KIND.get(kind) ?? [])]) {
    void client.invalidateQueries({ queryKey: key });
  }
  return refused;
}
