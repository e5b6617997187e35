/*
 * Loads the friend list for one account and refreshes everything that depends on friendships.
 */
import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { pollEvery } from '@/cache/queryRetries';

export const friendsQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['friends', ownerId],
    queryFn: ({ signal }) => api.listFriends({ ownerId, signal }),
  });

/**
 * The interval is in milliseconds, so 10 seconds.
 */
export const pollWhileVisible = pollEvery(10_000);

/** Keys of all lists and profiles that show who is a friend. */
const FRIENDSHIP_QUERIES = [
  ['friends'],
  ['threads'],
  ['community', 'users'],
  ['community', 'user'],
  ['community', 'post'],
] as const;

/**
 * Keys match by their beginning, so `['friends']` covers the lists of all owners. The promise
 * waits for the refetches of queries in use.
 */
export const refetchFriendships = async (): Promise<void> => {
  await Promise.all(FRIENDSHIP_QUERIES.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
};
