import { queryClient } from './queryClient';
import { persister } from './snapshot/persister';
import { forgetVisitedConversations } from './snapshot/visitedConversations';

/** Forgets every server answer, in memory and on the device: the account changes. Never fails. */
export async function purgeQueryCaches(): Promise<void> {
  await queryClient.cancelQueries().catch(() => {});
  queryClient.clear();
  forgetVisitedConversations();
  try {
    await persister.removeClient();
  } catch {
    // The next snapshot replaces what could not be removed.
  }
}
