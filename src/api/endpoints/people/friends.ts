import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, post, remove } from '@/api/request/calls';
import { ignoreGone, retryOnce } from '@/api/request/lostAnswers';
import { flag, id, list, nameText, type Read, record, text } from '@/lib/readers';

const friend = record(
  { friendship_id: id, user_id: id },
  {
    name: nameText,
    username: text,
    email: text,
    avatar: text,
    room_id: id,
    official: flag,
    status: text,
  },
);
export type Friend = Read<typeof friend>;

const unfilteredLists = record(
  {},
  {
    friends: list(friend),
    incoming: list(friend),
    outgoing: list(friend),
  },
);

const friendLists: typeof unfilteredLists = (value) => {
  const lists = unfilteredLists(value);
  // Hides the email address of people who haven't accepted the user's request yet.
  return lists && { ...lists, outgoing: lists.outgoing?.map((person) => ({ ...person, email: null })) };
};

/** Any answer without `success: true` is a failure. */
export const confirmation = record({ success: (value) => value === true || undefined });
/** `room_id` is set if the two are friends now, and missing if a friend request was sent. */
const friendshipResult = record({}, { room_id: id });

export const friendCalls = {
  listFriends: (opts?: CallOptions) => get('/friends', friendLists, opts),
  acceptFriend: (friendshipId: string, opts?: CallOptions) =>
    retryOnce(() => post(path`/friends/${friendshipId}/accept`, undefined, confirmation, opts)),
  /** Also declines a friend request. */
  removeFriend: (friendshipId: string, opts?: CallOptions) =>
    retryOnce(() => remove(path`/friends/${friendshipId}`, confirmation, opts)).catch((failure) => {
      ignoreGone(failure);
      return { success: true };
    }),
  /** For somebody whose invite link the user has opened. */
  befriendViaUser: (userId: string) =>
    retryOnce(() => post(path`/friends/u/${userId}/befriend`, undefined, friendshipResult)),
  /** For somebody whom the user has found by search. */
  requestFriend: (userId: string) =>
    retryOnce(() =>
      post(withQuery(path`/friends/u/${userId}/befriend`, { via: 'search' }), undefined, friendshipResult),
    ),
};
