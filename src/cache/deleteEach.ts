import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { ignoreGone, retryOnce } from '@/api/request/lostAnswers';
import { runEach } from '@/lib/runEach';
import { holdAppUpdateWhile } from '@/update/calm/holds';
import { type CacheEdit, optimistic } from './optimistic';

type Deletion<Item> = {
  /** Remove all items from the cached lists. */
  edits: readonly CacheEdit[];
  deleteItem: (item: Item) => Promise<unknown>;
  /** Called for each deleted item. */
  afterEach?: (item: Item) => void;
  onRefused?: (reason: unknown) => void;
  /** Keys of the lists that are loaded again afterwards. */
  reload: readonly QueryKey[];
  /** How many requests run at once. */
  concurrency?: number;
};

/** Returns the items that couldn't be deleted. They appear in the lists again. */
export async function deleteEach<Item>(
  client: QueryClient,
  items: readonly Item[],
  { edits, deleteItem, afterEach, onRefused, reload, concurrency }: Deletion<Item>,
): Promise<readonly Item[]> {
  const remove = async (item: Item) => {
    try {
      await retryOnce(() => deleteItem(item)).catch(ignoreGone);
    } catch (reason) {
      onRefused?.(reason);
      throw reason;
    }
    afterEach?.(item);
  };
  const removeAll = async () => {
    const notDeleted = await holdAppUpdateWhile(() => runEach(items, remove, concurrency));
    if (items.length && notDeleted.length === items.length) throw new Error('Nothing was deleted');
    return notDeleted;
  };
  return optimistic(client, edits, removeAll, reload).catch(() => items);
}
