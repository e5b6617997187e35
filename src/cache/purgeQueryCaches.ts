/*
 * Stops running queries, then empties the cache in memory before the stored snapshot; a failure to
 * delete that snapshot doesn't reach the caller.
 */
import { queryClient } from './queryClient';
import { persister } from './snapshot/persister';
import { forgetVisitedConversations } from './snapshot/visitedConversations';

export async function purgeQueryCaches(): Promise<void> {
  await queryClient.cancelQueries().catch(() => {});
  queryClient.clear();
  forgetVisitedConversations();
  try {
    await persister.removeClient();
  } catch {
    // The next snapshot overwrites the old one.
  }
}
