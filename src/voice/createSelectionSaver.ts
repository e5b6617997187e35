import type { QueryKey } from '@tanstack/react-query';
import { session } from '@/api/session/session';
import { optimistic } from '@/cache/optimistic';
import { queryClient } from '@/cache/queryClient';
import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';

const withSelected = (selected: string) => (list: unknown) => (isRecord(list) ? { ...list, selected } : list);

/**
 * Returns the function that saves which item of a list is selected. The selection shows at once, and the last
 * one wins. `save` may return another id that the server uses instead.
 */
export function createSelectionSaver(
  listKey: (userId: string) => QueryKey,
  save: (id: string) => Promise<string | null | undefined>,
) {
  /** The server keeps the last request it receives, so requests are sent in order. */
  const inOrder = createQueue();
  let latestChoice = 0;

  /** Saves nothing if somebody else has signed in meanwhile. */
  const saveFor = async (userId: string, id: string) => (session.getUserId() === userId ? save(id) : id);

  return async (userId: string, id: string): Promise<string> => {
    latestChoice += 1;
    const choice = latestChoice;
    const key = listKey(userId);
    try {
      const savedId = await optimistic(queryClient, [{ key, update: withSelected(id) }], () =>
        inOrder(() => saveFor(userId, id)),
      );
      if (choice === latestChoice && savedId && savedId !== id) {
        queryClient.setQueriesData({ queryKey: key }, withSelected(savedId));
      }
      return savedId || id;
    } catch (error) {
      // A failed selection doesn't matter once another one was made.
      if (choice === latestChoice) throw error;
      return id;
    }
  };
}
