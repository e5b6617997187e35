import { Hono } from 'hono';
import { type ApiEnv, type Fields, readBody, refuse, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { audienceOf, conversationOf, requireOwner, roleIn } from './access';
import { newMember } from './newMember';
import { personRecord } from './people';
import type { Conversation } from './state';
import { markRead } from './unread';

const roleAsked = ({ role }: Fields) => (role === 'member' ? 'member' : 'viewer');

/** People who were let into a chat. */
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
    const body = await readBody(c);
    for (const accountId of textsOf(body.user_ids)) {
      if (roleIn(conversation, accountId)) continue;
      if (!state.account.accounts.some((one) => one.id === accountId)) return refuse(404, 'Person not found');
      const history = body.history === 'new' ? 'new' : 'all';
      conversation.members.push(newMember(accountId, roleAsked(body), { history }));
    }
    feed.send(audienceOf(conversation), { type: 'threads_changed' });
    return c.json(record(conversation, account.id));
  });

  routes.patch('/conversations/:id/members/:person', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    const member = conversation.members.find((one) => one.accountId === c.req.param('person'));
    if (!member) return refuse(404, 'Person not found');
    member.role = roleAsked(await readBody(c));
    feed.send(audienceOf(conversation), { type: 'threads_changed' });
    return c.json(record(conversation, account.id));
  });

  routes.delete('/conversations/:id/members/:person', (c) => {
    const { account, conversation } = conversationOf(state, c);
    const person = c.req.param('person');
    if (person !== account.id) requireOwner(conversation, account);
    const audience = audienceOf(conversation);
    conversation.members = conversation.members.filter((one) => one.accountId !== person);
    feed.send(audience, { type: 'threads_changed' });
    return c.json({ success: true });
  });

  const membershipOf = (conversation: Conversation, accountId: string) =>
    conversation.members.find((one) => one.accountId === accountId) ?? refuse(400, 'Not a member');

  routes.patch('/conversations/:id/membership', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    const member = membershipOf(conversation, account.id);
    member.pinned = (await readBody(c)).pinned === true;
    feed.send([account.id], { type: 'threads_changed' });
    return c.json({ pinned: member.pinned });
  });

  routes.post('/conversations/:id/membership/read', (c) => {
    const { account, conversation } = conversationOf(state, c);
    membershipOf(conversation, account.id);
    markRead(service, conversation, account.id);
    return c.json({ success: true });
  });

  return routes;
}
