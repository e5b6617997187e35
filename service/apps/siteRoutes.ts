/*
 * Lets owners give an app a public address, publish it, withdraw it and read its visits. `rename`
 * sets the slug, which publishing needs, and `siteOf` describes the result for the handlers about
 * the site. Withdrawing clears just `publishedAt`, so the slug stays reserved and publishing again
 * needs no new one.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import { searchForm } from '../core/searchForm';
import type { Service } from '../core/service';
import { DAY, serverTime } from '../core/time';
import { siteAddress } from './records';
import type { AppVisit, MiniApp } from './state';

/**
 * Allows 5 to 63 characters: one letter, 3 to 61 in the middle and a last letter or digit. 63 is
 * the limit for a part of a domain name. "tide-table" fits; "tide--table", "tide-" and "5tides"
 * don't.
 */
const SLUG = /^[a-z](?:[a-z\d]|-(?!-)){3,61}[a-z\d]$/;
/**
 * Refused with the same answer as the slug of another app.
 */
const TAKEN = ['taken', 'admin', 'account', 'assets', 'download', 'support', 'status', 'billing'];
/** A new subdomain takes a while to work. */
const DNS_DELAY_MS = 10_000;

/** Grouped and sorted, the most visited first. */
function countBy(visits: readonly AppVisit[], keyOf: (visit: AppVisit) => string) {
  // Collects whole visits instead of counting at once, because `countOf` must see them to
  // recognise repeated visitors.
  const groups = new Map<string, AppVisit[]>();
  for (const visit of visits) groups.set(keyOf(visit), [...(groups.get(keyOf(visit)) ?? []), visit]);
  // A Map keeps the order of insertion and the sort is stable, so groups with equal numbers stay
  // in the order in which they first appeared.
  return [...groups]
    .map(([key, all]) => ({ key, ...countOf(all) }))
    .sort((one, other) => other.pageviews - one.pageviews);
}

/**
 * Visits by "guest 1", "guest 1" and "guest 2" make 3 pageviews and 2 visitors.
 */
const countOf = (visits: readonly AppVisit[]) => ({
  pageviews: visits.length,
  visitors: new Set(visits.map(({ visitor }) => visitor)).size,
});

export function appSiteRoutes(service: Service) {
  const { apps: state } = service.state;
  const routes = new Hono<ApiEnv>();

  const find = (c: ApiContext) => {
    const { id } = signedIn(c);
    const app = state.apps.find((one) => one.accountId === id && one.id === c.req.param('id'));
    return app ?? refuse(404, 'App not found');
  };
  // Reduces the title to what SLUG accepts at its start and end: the text "5 a day" becomes
  // "a-day", and "quiz" is filled up to "quizx" to reach five characters. `rename` still checks
  // whether it is taken.
  const suggestionFor = ({ title }: MiniApp) =>
    searchForm(title)
      .replace(/[^a-z\d]+/g, '-')
      .replace(/^[^a-z]+|-+$/g, '')
      .padEnd(5, 'x');

  function siteOf(app: MiniApp) {
    const { site } = app;
    // The one source for `published`, `url` and `host`, so these can't contradict each other.
    const address = siteAddress(service, app);
    return {
      title: app.title,
      slug: site?.slug ?? '',
      suggested_slug: suggestionFor(app),
      domain: new URL(service.origins.international).host,
      published: address !== null,
      published_at: site?.publishedAt,
      url: address,
      host: address && new URL(address).host,
      dns_ready: Date.now() >= (site?.reachableAt ?? 0),
      visibility: app.visibility,
      password_active: app.password !== null,
    };
  }

  function rename(app: MiniApp, slug: string) {
    // Leaves out the app itself, so sending its present slug again is no conflict. Slugs of
    // unpublished sites count as taken.
    const isTaken = state.apps.some((one) => one !== app && one.site?.slug === slug);
    if (isTaken || TAKEN.includes(slug)) refuse(409, { message: `“${slug}” is taken already.` });
    if (!SLUG.test(slug)) refuse(422, { message: 'This can’t be an address.' });
    // The order matters: the defaults serve a first slug, the existing site then overrides them,
    // and the new slug comes last. A published site thus stays published when it is renamed.
    app.site = { publishedAt: null, reachableAt: 0, ...app.site, slug };
  }

  routes.get('/apps/:id/site', (c) => c.json(siteOf(find(c))));

  routes.put('/apps/:id/site', async (c) => {
    const app = find(c);
    rename(app, textOf((await readBody(c)).slug));
    return c.json(siteOf(app));
  });

  routes.post('/apps/:id/site/publish', async (c) => {
    const app = find(c);
    const slug = textOf((await readBody(c)).slug);
    // An empty slug means "keep the present address".
    if (slug) rename(app, slug);
    // Read after `rename`, which puts a new object into `app.site`; the changes below would
    // otherwise go to the old one.
    const { site } = app;
    if (!site) return refuse(422, { message: 'The site needs an address.' });
    // Replaces just 0, so publishing a second time doesn't start the delay again.
    site.reachableAt ||= Date.now() + DNS_DELAY_MS;
    site.publishedAt = serverTime();
    return c.json(siteOf(app));
  });

  routes.post('/apps/:id/site/unpublish', (c) => {
    const app = find(c);
    if (app.site) app.site.publishedAt = null;
    return c.json(siteOf(app));
  });

  routes.get('/apps/:id/analytics', (c) => {
    const { visits } = find(c);
    // Any value other than "7" gives 30 days.
    const count = c.req.query('days') === '7' ? 7 : 30;
    // Runs from the oldest day to today: with 7 days, place 0 is six days ago and place 6 is
    // today. The dates are in UTC, like those of the stored visits.
    const days = Array.from({ length: count }, (_, place) =>
      new Date(Date.now() - (count - 1 - place) * DAY).toISOString().slice(0, 10),
    );
    // The series below goes through `days`, not the visits, so a day without visits still gets an
    // entry with zeros.
    const counted = visits.filter(({ day }) => days.includes(day));
    return c.json({
      ...countOf(counted),
      series: days.map((date) => ({ date, ...countOf(counted.filter(({ day }) => day === date)) })),
      top_pages: countBy(counted, ({ page }) => page),
      sources: countBy(counted, ({ source }) => source),
      devices: countBy(counted, ({ device }) => device),
    });
  });

  return routes;
}
