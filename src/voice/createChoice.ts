import type { QueryKey } from '@tanstack/react-query';
import { session } from '@/api/session/session';
import { optimistic } from '@/cache/optimistic';
import { queryClient } from '@/cache/queryClient';
import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';

const choose = (selected: string) => (list: unknown) => (isRecord(list) ? { ...list, selected } : list);

/**
 * Saves which item of a list is selected. The selection shows at once, and the last one wins. `save` may
 * return another id that the server uses instead.
 */
export function createChoice(
  listOf: (userId: string) => QueryKey,
  save: (id: string) => Promise<string | null | undefined>,
) {
  /** The server keeps the last request it receives, so requests are sent in order. */
  const inTurn = createQueue();
  let newest = 0;

  /** Saves nothing if somebody else has signed in meanwhile. */
  const saveFor = async (userId: string, id: string) => (session.getUserId() === userId ? save(id) : id);

  return async (userId: string, id: string): Promise<string> => {
    newest += 1;
    const mine = newest;
    const key = listOf(userId);
    try {
      const used = await optimistic(queryClient, [{ key, update: choose(id) }], () =>
        inTurn(() => saveFor(userId, id)),
      );
      if (mine === newest && used && used !== id) {
        queryClient.setQueriesData({ queryKey: key }, choose(used));
      }
      return used || id;
    } catch (error) {
      // A failed selection doesn't matter once another one was made.
      if (mine === newest) throw error;
      return id;
    }
  };
}
