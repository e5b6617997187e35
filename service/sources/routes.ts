/*
 * Serves the sources behind a citation, a quote from one of them that fits a claim, and site
 * icons.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, refuse } from '../core/http';
import { quoteFrom } from './quoteFrom';
import { siteIcon } from './siteIcon';
import { sources } from './state';

export function sourceRoutes() {
  const routes = new Hono<ApiEnv>();
  const artifact = (id: string) => sources.get(id) ?? refuse(404, 'Citation not found');

  routes.get('/citations/:id', (c) => {
    signedIn(c);
    // The page text stays on the service; clients get passages of it through the quote route.
    const listed = artifact(c.req.param('id')).map(({ page: _, ...source }) => source);
    return c.json({ sources: listed });
  });

  routes.get('/citations/:id/quote', (c) => {
    signedIn(c);
    // `i` is the source's position, counted from 0. If it is missing, `Number` gives `NaN`, which
    // finds no source and leads to the 404.
    const source = artifact(c.req.param('id'))[Number(c.req.query('i'))];
    return c.json(source ? quoteFrom(source, c.req.query('claim') ?? '') : refuse(404, 'Source not found'));
  });

  /** Without sign-in, since image views send no token. */
  routes.get('/favicon', async (c) => {
    const domain = c.req.query('domain') ?? '';
    if (!domain || domain.startsWith('noicon.')) return refuse(404, 'Icon not found');
    return c.body(await siteIcon(domain), 200, {
      'Content-Type': 'image/png',
      'Cache-Control': 'max-age=86400',
    });
  });

  return routes;
}
