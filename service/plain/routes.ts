import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { ApiEnv } from '../core/http';

/**
 * Features that have no state here yet: there is nothing, and the answers say so. A family of its own takes over
 * by standing before this one.
 */
const NOTHING_YET: Readonly<Record<string, unknown>> = {
  '/apps/:id/revisions': [],
  '/apps/:id/site': { published: false },
  '/community/feed': { posts: [], next_cursor: '' },
  '/community/published': {},
  '/community/topics/posts': { posts: [], next_cursor: '' },
  '/connectors/logos': { logos: {}, rev: '' },
  '/me/auto-cleanup': { days: 0 },
  '/payment/usage-history': { items: [], next_offset: null },
  '/today/schedules': { items: [] },
  '/today/schedules/options': { timezone: 'UTC', devices: [] },
};

export function plainRoutes() {
  const routes = new Hono<ApiEnv>();

  for (const [path, answer] of Object.entries(NOTHING_YET)) {
    routes.get(path, (c) => {
      signedIn(c);
      return c.body(JSON.stringify(answer), 200, { 'Content-Type': 'application/json' });
    });
  }

  return routes;
}
