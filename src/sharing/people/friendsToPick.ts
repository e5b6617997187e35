import type { Friend } from '@/api/endpoints/people/friends';
import { foldText } from '@/lib/foldText';

/** Lists with at least this many friends have a search field. */
const SEARCHED_FROM = 9;

/** Without unanswered requests and without the service's own account. */
export const friendsToPick = (friends: readonly Friend[] | null | undefined): readonly Friend[] =>
  (friends ?? []).filter(({ official, status }) => !official && status !== 'pending');

export const isSearched = (friends: readonly unknown[]) => friends.length >= SEARCHED_FROM;

export function friendsNamed<Named extends { readonly name?: string | null }>(
  friends: readonly Named[],
  search: string,
): readonly Named[] {
  const wanted = foldText(search);
  return wanted ? friends.filter(({ name }) => foldText(name).includes(wanted)) : friends;
}
