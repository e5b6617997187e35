import type { QueryKey } from '@tanstack/react-query';
import { session } from '@/api/session/session';
import { optimistic } from '@/cache/optimistic';
import { queryClient } from '@/cache/queryClient';
import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';

/** What lists name as chosen. */
const choose = (selected: string) => (list: unknown) => (isRecord(list) ? { ...list, selected } : list);

/**
 * Saves which item of a list the user has chosen: it shows at once, and the newest choice wins. `save` may answer
 * that the server uses another one.
 */
export function createChoice(
  listOf: (userId: string) => QueryKey,
  save: (id: string) => Promise<string | null | undefined>,
) {
  /** The server keeps what comes last, so choices reach it in the order made. */
  const inTurn = createQueue();
  let newest = 0;

  /** Whoever signs in meanwhile keeps their own choice. */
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
      // Nobody needs to hear of a choice that was changed since.
      if (mine === newest) throw error;
      return id;
    }
  };
}
