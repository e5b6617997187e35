import type { QueryClient } from '@tanstack/react-query';
import { showAnswer } from '@/cache/showAnswer';
import type { MemoryState } from './memoryRecords';

/** Without a project it is the account's own memory. */
export const memoryKey = (ownerId: string, projectId: string) => ['memory', ownerId, projectId] as const;
export const instructionsKey = (ownerId: string) => ['global-instructions', ownerId] as const;

/** Shows a change that the server has made. */
export async function showMemoryChange(
  client: QueryClient,
  [ownerId, projectId]: readonly [string, string],
  patch: (memory: MemoryState) => MemoryState,
) {
  await showAnswer<MemoryState>(client, memoryKey(ownerId, projectId), (memory) => memory && patch(memory));
  // A project may show the account's memory, and a reset of that one empties the projects' too.
  void client.invalidateQueries({
    queryKey: ['memory', ownerId],
    predicate: (query) => query.queryKey[2] !== projectId,
  });
}
