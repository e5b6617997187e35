import { answered, unlessGone } from '@/api/request/answered';
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, post, remove } from '@/api/request/calls';
import { flag, id, list, nameText, type Read, record, text } from '@/lib/readers';

const friend = record(
  { friendship_id: id, user_id: id },
  {
    name: nameText,
    username: text,
    email: text,
    avatar: text,
    /** Once the two have talked. */
    room_id: id,
    /** The service's own account. */
    official: flag,
    /** "pending": a request not answered yet. */
    status: text,
  },
);
export type Friend = Read<typeof friend>;

const sentLists = record(
  {},
  {
    friends: list(friend),
    /** Requests to the user, and by the user. */
    incoming: list(friend),
    outgoing: list(friend),
  },
);

const friendLists: typeof sentLists = (value) => {
  const lists = sentLists(value);
  // Who was only asked has told the user nothing yet.
  return lists && { ...lists, outgoing: lists.outgoing?.map((asked) => ({ ...asked, email: null })) };
};

/** Done only when it says so. */
export const confirmation = record({}, { success: flag });
/** With a room the two are friends now; without one a request has been sent. */
const befriended = record({}, { room_id: id });

export const friendCalls = {
  listFriends: (opts?: CallOptions) => get('/friends', friendLists, opts),
  acceptFriend: (friendshipId: string, opts?: CallOptions) =>
    answered(() => post(path`/friends/${friendshipId}/accept`, undefined, confirmation, opts)),
  /** Also declines a request. */
  removeFriend: (friendshipId: string, opts?: CallOptions) =>
    answered(() => remove(path`/friends/${friendshipId}`, confirmation, opts)).catch((failure) => {
      unlessGone(failure);
      return { success: true };
    }),
  /** For an invite link that the user opened. */
  befriendViaUser: (userId: string) =>
    answered(() => post(path`/friends/u/${userId}/befriend`, undefined, befriended)),
  requestFriend: (userId: string) =>
    answered(() =>
      post(withQuery(path`/friends/u/${userId}/befriend`, { via: 'search' }), undefined, befriended),
    ),
};
