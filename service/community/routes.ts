import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiEnv, refuse } from '../core/http';
import type { Service } from '../core/service';
import { relationTo } from '../rooms/friends';

/** By a part of the name; by the whole user name or phone number, so that nobody can list them. */
const isFoundBy = (query: string, { name, accountId, phone }: Account) =>
  name.toLowerCase().includes(query) || accountId.toLowerCase() === query || phone === query;

export function communityRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  const userRecord = ({ id, name, avatar }: Account, viewerId: string) => ({
    id,
    name,
    avatar,
    post_count: 0,
    relation: relationTo(state, viewerId, id),
    self: id === viewerId,
  });

  routes.get('/community/search', (c) => {
    const account = signedIn(c);
    const query = c.req.query('q')?.trim().toLowerCase();
    if (!query || c.req.query('type') !== 'users') return c.json({ posts: [], users: [], next_cursor: '' });
    const found = state.account.accounts.filter((one) => one.profileCompleted && isFoundBy(query, one));
    return c.json({ users: found.map((one) => userRecord(one, account.id)) });
  });

  routes.get('/community/users/:id', (c) => {
    const viewer = signedIn(c);
    const account = state.account.accounts.find((one) => one.id === c.req.param('id'));
    if (!account) return refuse(404, 'Person not found');
    return c.json({ posts: [], next_cursor: '', user: userRecord(account, viewer.id) });
  });

  return routes;
}
