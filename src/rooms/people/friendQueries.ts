import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { readEvery } from '@/cache/failedReads';
import { queryClient } from '@/cache/queryClient';

/** The friends of an account, and the requests on both sides. */
export const friendsQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['friends', ownerId],
    queryFn: ({ signal }) => api.listFriends({ ownerId, signal }),
  });

/** For a page that is looked at: people ask and accept whenever they like. */
export const whileLookedAt = readEvery(10_000);

/** Wherever it is said what people are to each other: lists of them, their pages, and their posts. */
const TOLD_IN = [
  ['friends'],
  ['threads'],
  ['community', 'users'],
  ['community', 'user'],
  ['community', 'post'],
] as const;

/** Two people are something else to each other now. Done once what is on the screen says so. */
export const friendshipsChanged = async (): Promise<void> => {
  await Promise.all(TOLD_IN.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
};
