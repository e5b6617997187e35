import type { Friend } from '@/api/endpoints/people/friends';
import { foldText } from '@/lib/foldText';

/** From here on a list is searched rather than read. */
const SEARCHED_FROM = 9;

/** Who has agreed; the service's own account is nobody to share with. */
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
