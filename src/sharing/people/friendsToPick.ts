import type { Friend } from '@/api/endpoints/people/friends';
import { foldText } from '@/lib/foldText';

/** Shorter lists need no search field. */
const SEARCH_FROM_COUNT = 9;

/** Leaves out unanswered requests and the service's own account. */
export const friendsToPick = (friends: readonly Friend[] | null | undefined): readonly Friend[] =>
  (friends ?? []).filter(({ official, status }) => !official && status !== 'pending');

export const needsSearch = (friends: readonly unknown[]) => friends.length >= SEARCH_FROM_COUNT;

export function friendsNamed<Named extends { readonly name?: string | null }>(
  friends: readonly Named[],
  search: string,
): readonly Named[] {
  const searchText = foldText(search);
  return searchText ? friends.filter(({ name }) => foldText(name).includes(searchText)) : friends;
}
