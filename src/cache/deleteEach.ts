import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { answered, unlessGone } from '@/api/request/answered';
import { runEach } from '@/lib/runEach';
import { holdWhile } from '@/update/calm/holds';
import { type CacheEdit, optimistic } from './optimistic';

type Deletion<Item> = {
  /** Take the items off the lists at once. */
  edits: readonly CacheEdit[];
  deleteOne: (item: Item) => Promise<unknown>;
  /** Clears up after an item that is gone, whoever deleted it. */
  afterEach?: (item: Item) => void;
  /** Told why an item is still there. */
  onRefused?: (reason: unknown) => void;
  /** What is read anew afterwards. */
  renew: readonly QueryKey[];
  /** How many may run side by side. */
  limit?: number;
};

/** Gives the items that could not be deleted. They come back, at the latest with the next list. */
export async function deleteEach<Item>(
  client: QueryClient,
  items: readonly Item[],
  { edits, deleteOne, afterEach, onRefused, renew, limit }: Deletion<Item>,
): Promise<readonly Item[]> {
  const remove = async (item: Item) => {
    try {
      await answered(() => deleteOne(item)).catch(unlessGone);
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
