/*
 * Manages friendships and the two-person rooms that depend on them. One record per pair serves as
 * both request and friendship, told apart by its accepted flag. A room is found by its two people
 * and outlives the friendship, while canSend works out from the current records whether it may be
 * written in. Changes to friendships therefore come first and tellRelation after them, since it
 * reads the new state to inform open streams.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { OFFICIAL, SOCIAL } from '../account/seededAccounts';
import { signedIn } from '../account/signedIn';
import { personRecord } from '../chats/people';
import { removeMember } from '../chats/removeMember';
import { areBlocked } from '../community/blocks';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import type { State } from '../features';
import { postMessage } from './postMessage';
import { friendIn } from './roomThreads';
import { type Friendship, type Room, type RoomCard, roomView } from './state';

/**
 * Ignores who asked whom. The direction matters only while a request is pending.
 */
const joins = (friendship: Friendship, a: string, b: string) =>
  (friendship.from === a && friendship.to === b) || (friendship.from === b && friendship.to === a);

export const areFriends = ({ rooms }: State, a: string, b: string) =>
  rooms.friendships.some((one) => one.accepted && joins(one, a, b));

/**
 * The answer is seen from ownId. If A has asked B, the result is 'outgoing' for A and 'incoming'
 * for B, until the request is accepted and both get 'friend'.
 */
export function relationTo({ rooms }: State, ownId: string, other: string) {
  if (ownId === other) return 'self';
  const known = rooms.friendships.find((one) => joins(one, ownId, other));
  if (!known) return 'none';
  if (known.accepted) return 'friend';
  return known.from === ownId ? 'outgoing' : 'incoming';
}

/**
 * The two ids must differ: with equal ids, each two-person room of that account would match.
 */
export const roomBetween = ({ rooms }: State, a: string, b: string) =>
  rooms.rooms.find(
    (room) => room.views.length === 2 && [a, b].every((id) => room.views.some((one) => one.accountId === id)),
  );

/**
 * Looks for an existing room first, so a pair keeps a single room and its history when they become
 * friends again. Nothing is awaited between the search and the push, so two requests can't both
 * create one. A new room has no messages and so stays out of the list of chats until the first
 * one.
 */
function openRoom(state: State, a: string, b: string): Room {
  const known = roomBetween(state, a, b);
  if (known) return known;
  const room = { id: randomUUID(), createdBy: a, views: [roomView(a), roomView(b)], messages: [] };
  state.rooms.rooms.push(room);
  return room;
}

/** Posts a card in the room of two friends, which is created if they have never talked. */
export const sendCard = (service: Service, senderId: string, friend: string, card: RoomCard) =>
  postMessage(service, openRoom(service.state, senderId, friend), {
    id: randomUUID(),
    senderId,
    content: '',
    attachments: [],
    card,
  });

/** A room becomes read-only when its two people are no longer friends. */
function tellRelation({ state, roomStreams }: Service, a: string, b: string) {
  // Two people who have never talked have no room, and then there is nobody to tell.
  const room = roomBetween(state, a, b);
  if (room) roomStreams.send(room, { type: 'relation_changed', can_send: areFriends(state, a, b) });
}

/** Removes each from the other's chats, and from things shared with chosen friends. */
export function endSharing(service: Service, a: string, b: string) {
  const { chats, sharing, apps } = service.state;
  // Runs once in each direction, because either of the two may own things that the other can use.
  for (const [owner, guest] of [
    [a, b],
    [b, a],
  ] as const) {
    // Chats owned by a third person are left alone, even if both are members.
    for (const chat of chats.conversations)
      if (chat.ownerId === owner && chat.members.some((one) => one.accountId === guest))
        removeMember(service, chat, guest);
    // Shares and apps both carry grants, so one loop can withdraw the guest from either.
    const shared = [
      ...sharing.shares.filter((one) => one.ownerId === owner),
      ...apps.apps.filter((one) => one.accountId === owner),
    ];
    for (const one of shared) one.grants = one.grants.filter(({ accountId }) => accountId !== guest);
  }
}

/** Also deletes a pending request. */
export function endFriendship(service: Service, a: string, b: string) {
  const { rooms } = service.state;
  // This must come before tellRelation, which would otherwise still find the friendship and report
  // can_send as true.
  rooms.friendships = rooms.friendships.filter((one) => !joins(one, a, b));
  tellRelation(service, a, b);
}

export function friendRoutes(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();

  routes.get('/friends', (c) => {
    const account = signedIn(c);
    // Builds all three lists, with the test choosing the records. The friend is whichever end
    // isn't the caller, so the same code serves requests in both directions.
    const listed = (test: (one: Friendship) => boolean) =>
      state.rooms.friendships.filter(test).map((one) => {
        const friend = one.from === account.id ? one.to : one.from;
        // An id without an account gives a null email instead of an error.
        const { email = null } = state.account.accounts.find(({ id }) => id === friend) ?? {};
        return {
          friendship_id: one.id,
          ...personRecord(state, friend),
          email,
          room_id: one.accepted ? (roomBetween(state, account.id, friend)?.id ?? null) : null,
          official: friend === OFFICIAL,
          status: one.accepted ? 'accepted' : 'pending',
        };
      });
    return c.json({
      friends: listed((one) => one.accepted && [one.from, one.to].includes(account.id)),
      incoming: listed((one) => !one.accepted && one.to === account.id),
      outgoing: listed((one) => !one.accepted && one.from === account.id),
    });
  });

  routes.post('/friends/:id/accept', (c) => {
    const account = signedIn(c);
    // Only the person who was asked can accept. Accepting again finds the same record and returns
    // the same room.
    const request = state.rooms.friendships.find(
      (one) => one.id === c.req.param('id') && one.to === account.id,
    );
    if (!request) return refuse(404, 'Request not found');
    request.accepted = true;
    tellRelation(service, request.from, request.to);
    return c.json({ success: true, room_id: openRoom(state, request.from, request.to).id });
  });

  routes.delete('/friends/:id', (c) => {
    const account = signedIn(c);
    // Either side may do this, so the one route ends a friendship, declines a request and
    // withdraws one.
    const friendship = state.rooms.friendships.find(
      (one) => one.id === c.req.param('id') && [one.from, one.to].includes(account.id),
    );
    if (!friendship) return refuse(404, 'Friend not found');
    // After ignoring a request, both can still be in the same chat.
    if (friendship.accepted) endSharing(service, friendship.from, friendship.to);
    endFriendship(service, friendship.from, friendship.to);
    return c.json({ success: true });
  });

  routes.post('/friends/u/:user/befriend', (c) => {
    const account = signedIn(c);
    const other = c.req.param('user');
    if (other === account.id) return refuse(400, 'You are your own friend already');
    const isThere = state.account.accounts.some((one) => one.id === other);
    // A block gives the same answer as an unknown id, so the caller can't tell the two apart.
    if (!isThere || areBlocked(state, account.id, other)) return refuse(404, 'Person not found');
    const known = state.rooms.friendships.find((one) => joins(one, account.id, other));
    // Opening an invite link makes people friends at once. Those found by search, and those who want to be
    // asked, get a request.
    const consents = c.req.query('via') !== 'search' && other !== SOCIAL;
    // Asking someone who has already asked you counts as accepting. If B's request to A is pending
    // and A finds B by search, both become friends at once.
    const agreed = consents || known?.to === account.id;
    // An existing record is reused, which keeps one per pair, and ||= never turns an accepted
    // friendship back into a request.
    if (known) known.accepted ||= agreed;
    else state.rooms.friendships.push({ id: randomUUID(), from: account.id, to: other, accepted: agreed });
    tellRelation(service, account.id, other);
    // A request that is still pending returns an empty object, without a room.
    return c.json(
      areFriends(state, account.id, other) ? { room_id: openRoom(state, account.id, other).id } : {},
    );
  });

  routes.post('/rooms/dm', async (c) => {
    const account = signedIn(c);
    const friend = textOf((await readBody(c)).friend_user_id);
    // Checked before openRoom, so that no room is created for people who aren't friends.
    if (!areFriends(state, account.id, friend)) return refuse(403, 'ROOM_FRIENDSHIP_REQUIRED');
    return c.json({ room_id: openRoom(state, account.id, friend).id });
  });

  return routes;
}

/**
 * Worked out on each call. Rooms store no read-only flag that could get out of step with the
 * friendships.
 */
export const canSend = (state: State, room: Room, accountId: string) =>
  areFriends(state, accountId, friendIn(room, accountId));
