import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, refuse } from '../core/http';
import { siteIcon } from './siteIcon';
import { type Source, sources } from './state';

const wordsOf = (text: string) => new Set(text.toLowerCase().match(/[\p{L}\d]{3,}/gu) ?? []);

/** The sentence of a page that shares most words with a claim, and its neighbours. */
function quoteFrom({ page = [], date = '' }: Source, claim: string) {
  const wanted = wordsOf(claim);
  const shared = page.map((sentence) => [...wordsOf(sentence)].filter((word) => wanted.has(word)).length);
  const best = shared.indexOf(Math.max(...shared));
  if (!shared[best]) return { date };
  return {
    date,
    before: page[best - 1] ? `${page[best - 1]} ` : '',
    quote: page[best],
    after: page[best + 1] ? ` ${page[best + 1]}` : '',
  };
}

export function sourceRoutes() {
  const routes = new Hono<ApiEnv>();
  const artifact = (id: string) => sources.get(id) ?? refuse(404, 'Citation not found');

  routes.get('/citations/:id', (c) => {
    signedIn(c);
    const listed = artifact(c.req.param('id')).map(({ page: _, ...source }) => source);
    return c.json({ sources: listed });
  });

  routes.get('/citations/:id/quote', (c) => {
    signedIn(c);
    const source = artifact(c.req.param('id'))[Number(c.req.query('i'))];
    return c.json(source ? quoteFrom(source, c.req.query('claim') ?? '') : refuse(404, 'Source not found'));
  });

  /** Image views ask for it without signing in. */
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
