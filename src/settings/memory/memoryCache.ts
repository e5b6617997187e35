import type { QueryClient } from '@tanstack/react-query';
import { showAnswer } from '@/cache/showAnswer';
import type { MemoryState } from './memoryRecords';

/** `projectId` is empty for the account's own memory. */
export const memoryKey = (ownerId: string, projectId: string) => ['memory', ownerId, projectId] as const;
export const instructionsKey = (ownerId: string) => ['global-instructions', ownerId] as const;

export async function showMemoryChange(
  client: QueryClient,
  ownerId: string,
  projectId: string,
  patch: (memory: MemoryState) => MemoryState,
) {
  await showAnswer<MemoryState>(client, memoryKey(ownerId, projectId), (memory) => memory && patch(memory));
  // Projects may show the account's memory, and resetting that memory also empties theirs.
  void client.invalidateQueries({
    queryKey: ['memory', ownerId],
    predicate: (query) => query.queryKey[2] !== projectId,
  });
}
