import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { ignoreGone, retryOnce } from '@/api/request/lostAnswers';
import { runEach } from '@/lib/runEach';
import { holdWhile } from '@/update/calm/holds';
import { type CacheEdit, optimistic } from './optimistic';

type Deletion<Item> = {
  edits: readonly CacheEdit[];
  deleteOne: (item: Item) => Promise<unknown>;
  afterEach?: (item: Item) => void;
  onRefused?: (reason: unknown) => void;
  renew: readonly QueryKey[];
  limit?: number;
};

/** Returns the items that couldn't be deleted. They appear in the lists again. */
export async function deleteEach<Item>(
  client: QueryClient,
  items: readonly Item[],
  { edits, deleteOne, afterEach, onRefused, renew, limit }: Deletion<Item>,
): Promise<readonly Item[]> {
  const remove = async (item: Item) => {
    try {
      await retryOnce(() => deleteOne(item)).catch(ignoreGone);
    } catch (reason) {
      onRefused?.(reason);
      throw reason;
    }
    afterEach?.(item);
  };
  const removeAll = async () => {
    const refused = await holdWhile(() => runEach(items, remove, limit));
    if (items.length && refused.length === items.length) throw new Error('Nothing was deleted');
    return refused;
  };
  return optimistic(client, edits, removeAll, renew).catch(() => items);
}
