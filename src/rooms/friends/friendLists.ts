/*
 * Turns lists from the server into the rows that the contact and team chat lists show, without
 * keeping any state. `contactEntries` filters and sorts people into one flat list in which entries
 * of the same kind stand together. `withSectionTitles` depends on that grouping, since it adds a
 * title where the kind changes. `teamChats` filters the shared chats and works out their title,
 * names and number of people. Both searches fold the typed text and the compared text in the same
 * way.
 */
import type { CommunityUser } from '@/api/endpoints/people/community';
import type { Friend } from '@/api/endpoints/people/friends';
import type { ThreadItem } from '@/api/records/threads';
import { foldText } from '@/lib/foldText';
import { timestampMillis } from '@/lib/timestamps';
import { isSharedThread, threadPeople } from '@/sharing/membership/chatPeople';

/**
 * A list may be absent or null, and either counts as empty.
 */
type Lists = { [list in 'friends' | 'incoming' | 'outgoing']?: readonly Friend[] | null };

type ContactEntry =
  | { kind: 'incoming' | 'outgoing'; friend: Friend }
  | { kind: 'friend'; friend: Friend; room?: ThreadItem }
  | { kind: 'found'; user: CommunityUser };

/**
 * Trimming comes first, so a name made of blanks falls through to the email, and a dash stands in
 * when both are missing.
 */
export const nameOf = ({ name, email }: Friend): string => name?.trim() || email?.trim() || '—';

/** `found` are people whom the server has found for the search text, friends or not. */
export function contactEntries(
  { friends, incoming, outgoing }: Lists,
  threads: readonly ThreadItem[],
  search: string,
  found: readonly CommunityUser[],
): ContactEntry[] {
  // An empty filter is contained in every string, so without a search text nobody is dropped.
  const filter = foldText(search);
  // The server also finds people by phone number or account id, which this device doesn't know.
  const foundIds = new Set(found.map(({ id }) => id));
  const matching = (list: readonly Friend[] | null | undefined) =>
    (list ?? []).filter(
      (one) =>
        foundIds.has(one.user_id) || [one.name, one.email].some((text) => foldText(text).includes(filter)),
    );
  // Thread ids are turned into strings, because `room_id` is looked up as one. If an id occurs
  // twice, the later thread wins, which is why `useFriendRooms` puts the newer list last.
  const rooms = new Map(threads.filter(({ kind }) => kind === 'room').map((one) => [String(one.id), one]));
  // A friend without a room, or with a time that can't be read, gets 0 and sorts behind those with
  // messages. Sorting keeps the order of equals, so such friends stay as the server sent them.
  const withRooms = matching(friends).map((friend) => {
    const room = friend.room_id ? rooms.get(friend.room_id) : undefined;
    return { kind: 'friend' as const, friend, room, lastAt: timestampMillis(room?.last_at) || 0 };
  });
  // Built from the unfiltered lists. Somebody found who is already a friend or has a request is
  // shown in that section through `foundIds`, and this set keeps them from appearing a second time
  // under `found`.
  const listedIds = new Set(
    [friends, incoming, outgoing].flatMap((list) => list ?? []).map((one) => one.user_id),
  );
  return [
    ...matching(incoming).map((friend) => ({ kind: 'incoming' as const, friend })),
    ...withRooms.sort((a, b) => b.lastAt - a.lastAt).map(({ lastAt: _, ...entry }) => entry),
    ...matching(outgoing).map((friend) => ({ kind: 'outgoing' as const, friend })),
    ...found
      .filter(({ id, relation }) => !listedIds.has(id) && relation !== 'self')
      .map((user) => ({ kind: 'found' as const, user })),
  ];
}

export type ContactRow = ContactEntry | { kind: 'title'; section: ContactEntry['kind']; isTop: boolean };

export const withSectionTitles = (entries: readonly ContactEntry[]): ContactRow[] =>
  entries.flatMap((entry, index) => {
    // The entry before the first is undefined, so the first one starts a section too. For the
    // kinds incoming, friend, friend, titles go before the first and the second entry. A kind that
    // came back later in the list would get a second title.
    const startsSection = entries[index - 1]?.kind !== entry.kind;
    // A list that begins with friends needs no title there.
    const hasTitle = startsSection && (index > 0 || entry.kind !== 'friend');
    return hasTitle ? [{ kind: 'title', section: entry.kind, isTop: index === 0 }, entry] : [entry];
  });

export type TeamChat = { thread: ThreadItem; title: string; names: readonly string[]; peopleCount: number };

export function teamChats(
  threads: readonly ThreadItem[],
  ownerId: string,
  search: string,
  texts: { you: string; newChat: string },
): TeamChat[] {
  const filter = foldText(search);
  return threads.filter(isSharedThread).flatMap((thread) => {
    // People without a name become '' and are left out of `names`, though they can still be part
    // of `peopleCount`, which starts from the server's number.
    const people = threadPeople(thread, ownerId).map(({ name }) => name?.trim() ?? '');
    const names = [texts.you, ...people.filter(Boolean)];
    const title = thread.title?.trim() || texts.newChat;
    // The title fallback and the word for "you" are searched as well, so typing that word matches
    // each shared chat.
    if (![title, ...names].some((text) => foldText(text).includes(filter))) return [];
    return { thread, title, names, peopleCount: Math.max((thread.members?.count ?? 0) + 1, names.length) };
  });
}
