/*
 * Tells the app about releases, showcase slides and news, and offers a slow download for trying
 * out updates. The release and news handlers share service.state.releases: releaseSwitches sets
 * what releaseRoutes then answers. News reaches an account while it is switched on, if the account
 * is not newer than the news and has not reported it as seen.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { Hono } from 'hono';
import { stream } from 'hono/streaming';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { NEWS_ID, newsIn } from './news';
import { drawSlide, slidesIn } from './slides';

export function releaseRoutes(service: Service) {
  const { releases } = service.state;
  const routes = new Hono<ApiEnv>();

  routes.get('/app/release', (c) => {
    if (c.req.query('diag')) {
      // Keeps the raw query without its question mark.
      releases.reports.push(new URL(c.req.url).search.slice(1));
      service.changed();
    }
    return c.json(releases.release);
  });

  routes.get('/app/showcase', (c) => {
    const lang = c.req.query('lang') ?? 'en';
    return c.json({ set: 'winter', lang, slides: slidesIn(lang) });
  });
  // The pattern admits letters, digits and underscores before ".png", so a slide's id must consist
  // of these.
  routes.get('/app/showcase/:file{\\w+\\.png}', async (c) => {
    const id = c.req.param('file').replace('.png', '');
    const picture = await drawSlide(id, c.req.query('lang') ?? 'en');
    return picture ? c.body(picture, 200, { 'Content-Type': 'image/png' }) : refuse(404, 'No such slide');
  });

  routes.get('/whats-new', (c) => {
    const { id, createdAt } = signedIn(c);
    const { on, since, seenBy } = releases.news;
    // New accounts see no announcements about older changes.
    if (!on || createdAt > since || seenBy.includes(id)) return c.json({ id: '', items: [] });
    return c.json({ id: NEWS_ID, items: newsIn(c.req.header('X-Language') ?? 'en') });
  });
  routes.post('/whats-new/seen', async (c) => {
    const { id } = signedIn(c);
    const seen = textOf((await readBody(c)).id);
    // The check keeps an account in the list only once, however often it reports.
    if (seen === NEWS_ID && !releases.news.seenBy.includes(id)) releases.news.seenBy.push(id);
    return c.json({ success: true });
  });

  return routes;
}

const PIECE = new Uint8Array(64 * 1024);
const PIECES = 32;
const PIECE_MS = 250;

/** A stand-in for an app update: 2 MB that take eight seconds. */
export function buildFile() {
  const pages = new Hono<ApiEnv>();
  pages.get('/downloads/duriv-android.apk', (c) => {
    c.header('Content-Type', 'application/vnd.android.package-archive');
    // Must equal what the loop below writes: 32 pieces of 65,536 bytes are 2,097,152.
    c.header('Content-Length', String(PIECES * PIECE.length));
    // Hono answers HEAD through the GET route. Returning here gives the headers without starting
    // the slow stream.
    if (c.req.method === 'HEAD') return c.body(null);
    return stream(c, async (out) => {
      // Stops early once the client has gone.
      for (let sent = 0; sent < PIECES && !out.aborted; sent += 1) {
        await out.write(PIECE);
        await pause(PIECE_MS);
      }
    });
  });
  return pages;
}

export function releaseSwitches(service: Service) {
  const { releases } = service.state;
  const routes = new Hono<ApiEnv>();

  routes.post('/release', async (c) => {
    releases.release = await readBody(c);
    service.changed();
    return c.json(releases.release);
  });
  routes.get('/switch-reports', (c) => c.json(releases.reports));
  routes.post('/news', async (c) => {
    // Starts the news afresh: accounts that exist now see it again, later ones don't. A missing
    // "on" counts as on.
    releases.news = { on: (await readBody(c)).on !== false, since: Date.now(), seenBy: [] };
    service.changed();
    return c.json({ success: true });
  });
  return routes;
}
