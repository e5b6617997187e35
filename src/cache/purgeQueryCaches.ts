import { queryClient } from './queryClient';
import { persister } from './snapshot/persister';
import { forgetVisitedConversations } from './snapshot/visitedConversations';

/** Deletes all cached answers in memory and on the device when the account changes. Never fails. */
export async function purgeQueryCaches(): Promise<void> {
  await queryClient.cancelQueries().catch(() => {});
  queryClient.clear();
  forgetVisitedConversations();
  try {
    await persister.removeClient();
  } catch {
    // The next snapshot overwrites it.
  }
}
