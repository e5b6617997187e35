/*
 * Manages who takes part in a chat: the owner invites friends, changes roles and removes people,
 * while members can leave, pin the chat and mark it as read for themselves. An invitation is also
 * sent as a card into the room between the two friends, and a later change of role is carried over
 * to that card. The feed makes the chat lists of those concerned reload.
 */
import { Hono } from 'hono';
import { type ApiEnv, type Fields, readBody, refuse, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { areFriends, roomBetween, sendCard } from '../rooms/friends';
import { changeCard } from '../rooms/postMessage';
import { audienceOf, conversationOf, requireOwner, roleIn } from './access';
import { newMember } from './newMember';
import { personRecord } from './people';
import { removeMember } from './removeMember';
import type { Conversation, Member } from './state';
import { markRead } from './unread';

/**
 * Includes the owner, who is part of `audienceOf`: with 18 members there are 19 people, so one
 * more fits and two are refused.
 */
const MOST_PEOPLE = 20;

/**
 * Anything but "member" gives the weaker role, also a missing value.
 */
const roleAsked = ({ role }: Fields) => (role === 'member' ? 'member' : 'viewer');

/**
 * Without a room between the two there is nothing to go through, and nothing happens.
 */
function updateInvitationCards(service: Service, { id, ownerId }: Conversation, { accountId, role }: Member) {
  const room = roomBetween(service.state, ownerId, accountId);
  for (const message of room?.messages ?? []) {
    const share = message.card && 'share' in message.card && message.card.share;
    // A room can hold other cards as well, so both the kind and the chat have to match. Several
    // invitations to the same chat are all updated.
    if (room && share && share.kind === 'member' && share.resource_id === id)
      changeCard(service, room, message, { share: { ...share, role } });
  }
}

export function memberRoutes(service: Service) {
  const { state, feed } = service;
  const routes = new Hono<ApiEnv>();

  const record = (conversation: Conversation, accountId: string) => ({
    my_role: roleIn(conversation, accountId),
    owner: personRecord(state, conversation.ownerId),
    members: conversation.members.map((one) => ({
      ...personRecord(state, one.accountId),
      role: one.role,
      history: one.history,
    })),
  });

  routes.get('/conversations/:id/members', (c) => {
    const { account, conversation } = conversationOf(state, c);
    return c.json(record(conversation, account.id));
  });

  routes.post('/conversations/:id/members', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    if (conversation.incognitoAliveAt) return refuse(409, { code: 'NOT_SHAREABLE' });
    const body = await readBody(c);
    // Repeated ids collapse, and people who already have a role, the owner included, are skipped.
    // Inviting somebody again therefore doesn't change their role or history.
    const added = [...new Set(textsOf(body.user_ids))].filter((id) => !roleIn(conversation, id));
    // One person who isn't a friend stops the whole request. This and the size check come before
    // the first change, so nobody is added halfway.
    if (!added.every((id) => areFriends(state, account.id, id)))
      return refuse(400, { code: 'SHARE_NOT_FRIEND' });
    if (audienceOf(conversation).length + added.length > MOST_PEOPLE)
      return refuse(409, { code: 'TOO_MANY_MEMBERS' });
    // The whole history is the default; the limit has to be asked for.
    const history = body.history === 'new' ? 'new' : 'all';
    conversation.members.push(...added.map((id) => newMember(id, roleAsked(body), { history })));
    // Sent after the members are added, so the newcomers are in the audience, too.
    feed.send(audienceOf(conversation), { type: 'threads_changed' });
    const { id: resource_id, title } = conversation;
    const invitation = { kind: 'member', title, resource_id, role: roleAsked(body) } as const;
    for (const id of added) sendCard(service, account.id, id, { share: invitation });
    return c.json({ ...record(conversation, account.id), added: added.map((id) => personRecord(state, id)) });
  });

  routes.patch('/conversations/:id/members/:person', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    const member = conversation.members.find((one) => one.accountId === c.req.param('person'));
    if (!member) return refuse(404, 'Person not found');
    member.role = roleAsked(await readBody(c));
    // Needs the new role already set, since it copies the role from the member into the cards.
    updateInvitationCards(service, conversation, member);
    feed.send(audienceOf(conversation), { type: 'threads_changed' });
    return c.json(record(conversation, account.id));
  });

  routes.delete('/conversations/:id/members/:person', (c) => {
    const { account, conversation } = conversationOf(state, c);
    const person = c.req.param('person');
    // Members may take themselves out; removing anybody else is up to the owner. An owner who
    // names themselves passes here but has no member entry, and gets the 404 below.
    if (person !== account.id) requireOwner(conversation, account);
    if (!conversation.members.some((one) => one.accountId === person)) return refuse(404, 'Person not found');
    removeMember(service, conversation, person);
    // Whoever has just left may no longer see the list of people, so they get a bare success.
    return c.json(person === account.id ? { success: true } : record(conversation, account.id));
  });

  // The owner has no entry among the members and is refused here.
  const membershipOf = (conversation: Conversation, accountId: string) =>
    conversation.members.find((one) => one.accountId === accountId) ?? refuse(400, 'Not a member');

  routes.patch('/conversations/:id/membership', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    const member = membershipOf(conversation, account.id);
    // This pin belongs to the one member, apart from the `pinned` of the conversation, which the
    // owner sets.
    member.pinned = (await readBody(c)).pinned === true;
    feed.send([account.id], { type: 'threads_changed' });
    return c.json({ pinned: member.pinned });
  });

  routes.post('/conversations/:id/membership/read', (c) => {
    const { account, conversation } = conversationOf(state, c);
    // Called for its refusal alone; the entry itself isn't needed.
    membershipOf(conversation, account.id);
    markRead(service, conversation, account.id);
    return c.json({ success: true });
  });

  return routes;
}
