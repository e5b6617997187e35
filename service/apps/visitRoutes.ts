/*
 * Shows the pages of apps, by token on our own host or by slug on a subdomain, and lets accounts
 * open, report and block apps. "/apps/open" checks the account and returns addresses with a
 * ticket. When such an address is loaded, `showApp` checks the ticket and keeps it in a cookie,
 * since the relative links between an app's pages don't carry it. The views it records are what
 * the analytics count.
 */
import { Hono, type MiddlewareHandler } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { sitePage } from '../core/sitePages';
import { siteWords } from '../core/siteWords';
import { fileReport } from '../rooms/reports';
import { appPage } from './programs';
import { appAddress, siteAddress } from './records';
import type { AppVisit, MiniApp } from './state';

/**
 * Names the query parameter and, followed by the app's token, the cookie.
 */
const TICKET = 'duriv_access';
/**
 * Finds the token and the file without its query: "/api/apps/view/abc/week.html?v=x" gives "abc"
 * and "week.html". It isn't tied to the start, so it takes whole addresses as well as paths.
 */
const VIEW = /\/apps\/view\/([\w-]+)\/?([^?#]*)/;

/**
 * In a browser, an app on our own host could read the client's storage: this policy gives it an origin of its
 * own.
 */
const OWN_ORIGIN_POLICY = 'sandbox allow-scripts allow-forms allow-modals allow-popups allow-downloads';
/**
 * Android's WebView marks its User-Agent with "; wv)".
 */
const isWebView = (agent: string) => /; wv\)/.test(agent);

function withTicket(address: string, ticket: string) {
  const target = new URL(address);
  // `set` leaves other parameters such as `v` alone and replaces a ticket that is there already.
  target.searchParams.set(TICKET, ticket);
  return target.href;
}

/** The client's page that shows the app, without the ticket: people copy this address. */
function runnerAddress(address: string) {
  const target = new URL(address);
  target.searchParams.delete(TICKET);
  // Encoded as a whole, so that the address's own query stays within `url`.
  return `/app-run?url=${encodeURIComponent(target.href)}`;
}

/**
 * Leaves a missing app to the caller: `showApp` answers with a page, `readAddress` with an error.
 */
const withToken = ({ state }: Service, token: string | undefined) =>
  state.apps.apps.find((one) => one.token === token);
/**
 * An unpublished site isn't found here, although its slug stays reserved.
 */
const withSlug = ({ state }: Service, slug: string) =>
  state.apps.apps.find((one) => one.site?.publishedAt && one.site.slug === slug);

function refusalPage(c: ApiContext, status: 403 | 404, takesPassword = false) {
  const words = siteWords(c.req.header('Accept-Language'));
  if (!takesPassword) return c.html(sitePage(status === 404 ? words.nothing : words.closed, ''), status);
  // A POST gets here with a form to show only after `admit` has refused. That includes a lock,
  // which looks the same as a wrong password.
  const isWrong = c.req.method === 'POST';
  // Has no `action`, so it is sent to the address of the page itself.
  const form = `<form method="post">
<input type="password" name="password" aria-label="${words.needsPassword}" required autofocus>
<button>${words.open}</button></form>${isWrong ? `<p role="alert">${words.wrongPassword}` : ''}`;
  return c.html(sitePage(words.needsPassword, form), status);
}

/** Answers with a page of an app, or with a refusal. Visits count unless they are the owner's. */
async function showApp(
  service: Service,
  c: ApiContext,
  { app, name, source }: { app: MiniApp | undefined; name: string; source: AppVisit['source'] },
) {
  const { appAccess, state } = service;
  if (!app) return refusalPage(c, 404);
  const host = c.req.header('Host') ?? '';
  const agent = c.req.header('User-Agent') ?? '';
  // False for a published site, in a web view and on a subdomain that begins with the token. In
  // those cases neither the redirect nor the policy below applies.
  const isOnOurHost = source === 'link' && !isWebView(agent) && !host.startsWith(app.token);
  // An app opened as a whole page goes to the client first: only that knows who is signed in.
  if (isOnOurHost && c.req.header('Sec-Fetch-Dest') === 'document')
    return c.redirect(runnerAddress(c.req.url));
  // One cookie per app, as apps on the same host would otherwise overwrite each other's tickets.
  const cookie = `${TICKET}_${app.token}`;
  // Browsers keep only such cookies for a frame of another site.
  const inFrame =
    /\.localhost(:|$)/.test(host) && ({ secure: true, sameSite: 'None', partitioned: true } as const);
  // `inFrame` comes last to turn "Lax" into "None"; if it is false, spreading it adds nothing. The
  // cookie gets no lifetime, as the ticket's own end decides.
  const keepTicket = (ticket: string) =>
    setCookie(c, cookie, ticket, { httpOnly: true, sameSite: 'Lax', ...inFrame });
  if (c.req.method === 'POST') {
    const { password } = await c.req.parseBody();
    const admission = appAccess.admit(app, textOf(password));
    if (!admission) return refusalPage(c, 403, appAccess.takesPassword(app));
    keepTicket(admission);
    // 303 makes the browser fetch the page with GET, so reloading it doesn't send the password
    // again. "?" keeps the path and empties the query.
    return c.redirect('?', 303);
  }
  const given = c.req.query(TICKET) ?? '';
  // A ticket in the address wins over the cookie, which may hold an older one.
  const ticket = given || getCookie(c, cookie) || '';
  const visitor = appAccess.visitorOf(app, ticket);
  // Comes before the password page, so that a disabled app looks like a missing one to everyone
  // but its owner.
  if (app.status !== 'live' && app.accountId !== visitor) return refusalPage(c, 404);
  // Kept only once `visitorOf` has accepted it; an expired ticket in an old address thus can't
  // replace a valid cookie.
  if (visitor && given) keepTicket(ticket);
  // An app that is open by link without a password is shown without a ticket.
  if (!visitor && appAccess.isProtected(app)) return refusalPage(c, 403, appAccess.takesPassword(app));
  const addressOf = (title: string) => {
    const other = state.apps.apps.find((one) => one.title === title);
    return other ? appAddress(service, other) : '';
  };
  // Others see the version chosen by the owner.
  const pinned = app.accountId !== visitor && app.versions.find(({ id }) => id === app.pinnedVersion);
  // The copy changes the look for this answer alone and leaves the stored app as it is. If there
  // is no pinned version, the present look is shown.
  const html =
    appPage(pinned ? { ...app, look: pinned } : app, name, addressOf) ?? refuse(404, 'Page not found');
  if (isOnOurHost) c.header('Content-Security-Policy', OWN_ORIGIN_POLICY);
  // A HEAD request delivers no page, so it isn't a visit.
  if (app.accountId !== visitor && c.req.method !== 'HEAD') {
    const device = /Mobi|Android/.test(agent) ? 'mobile' : 'desktop';
    const day = new Date().toISOString().slice(0, 10);
    app.visits.push({ day, visitor: visitor ?? agent, page: `/${name}`, device, source });
    service.changed();
  }
  // Makes the browser ask again each time: a stored page would still show after its ticket had
  // ended, and its views wouldn't be counted.
  c.header('Cache-Control', 'no-store');
  return c.html(html);
}

/**
 * Published apps have a subdomain of their own. So that other apps can't read the client's storage, browsers
 * open them on a subdomain that begins with their token.
 */
export const publishedApps =
  (service: Service): MiddlewareHandler<ApiEnv> =>
  async (c, next) => {
    // "tides.localhost:8787" gives "tides". Plain "localhost" has nothing in front of a dot, so
    // the slug stays undefined and the request passes on.
    const [, slug] = /^([\w-]+)\.localhost(?::|$)/.exec(c.req.header('Host') ?? '') ?? [];
    // A token is a UUID of 36 characters, so cutting there recognises a subdomain that begins with
    // one. Such requests go on to the next handlers.
    if (!slug || slug === 'pages' || withToken(service, slug.slice(0, 36))) return next();
    // An unknown slug also ends here and gets the page for a missing app. The path "/" becomes "",
    // the first page.
    return showApp(service, c, { app: withSlug(service, slug), name: c.req.path.slice(1), source: 'site' });
  };

export function appVisitRoutes(service: Service) {
  const { appAccess } = service;
  const { apps: state } = service.state;
  const routes = new Hono<ApiEnv>();

  // Accepts both kinds of address. A token decides if there is one; otherwise the first part of
  // the host is taken as the slug.
  function readAddress(address: string): { app: MiniApp; page: string } {
    const [, token, file = ''] = VIEW.exec(address) ?? [];
    // Keeps just a leading `v` from the query: "desk.html?v=desk&x=1" becomes "desk.html?v=desk",
    // so an old ticket isn't carried along.
    const [view = ''] = /\?v=[\w-]+/.exec(address) ?? [];
    const page = file + view;
    const [, slug = ''] = /^https?:\/\/([\w-]+)\./.exec(address) ?? [];
    const app = token ? withToken(service, token) : withSlug(service, slug);
    return app ? { app, page } : refuse(404, 'App not found');
  }

  routes.post('/apps/open', async (c) => {
    const account = signedIn(c);
    const { url, password } = await readBody(c);
    const { app, page } = readAddress(textOf(url));
    // Ends the request if the account may not open the app, so the addresses below are given out
    // only after this check.
    const ticket = appAccess.enter(app, account, textOf(password));
    const launch = appAddress(service, app) + page;
    const site = siteAddress(service, app);
    // Each launch address comes in two forms, plain and with the ticket. The `site_` fields are
    // missing unless the app is published.
    return c.json({
      owned: app.accountId === account.id,
      runtime: app.program === 'racer' ? { display: 'immersive', orientation: 'landscape' } : undefined,
      app_url: appAddress(service, app),
      launch_url: launch,
      access_url: withTicket(launch, ticket),
      ...(site && {
        site_url: site,
        site_launch_url: site + page,
        site_access_url: withTicket(site + page, ticket),
      }),
    });
  });

  routes.post('/apps/moderation/report', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    // `readAddress` runs first, so a report about an unknown app ends with a 404 and isn't filed.
    fileReport(service, account, readAddress(textOf(body.url)).app.id, body);
    return c.json({ success: true });
  });

  routes.post('/apps/moderation/block', async (c) => {
    const account = signedIn(c);
    const { url, scope } = await readBody(c);
    const { app } = readAddress(textOf(url));
    const isCreator = scope === 'creator';
    // Exactly one of `appId` and `ownerId` is set, so a block covers either this app or everything
    // by its owner.
    state.blocked.push({
      accountId: account.id,
      appId: isCreator ? null : app.id,
      ownerId: isCreator ? app.accountId : null,
    });
    // Follows the push, so that `isBlocked` already knows the new block. This removes the
    // account's saves of the blocked apps; other accounts' saves and those of deleted apps stay.
    state.saves = state.saves.filter((one) => {
      const saved = state.apps.find(({ id }) => id === one.appId);
      return one.accountId !== account.id || !saved || !appAccess.isBlocked(saved, account);
    });
    return c.json({ success: true });
  });

  routes.on(['GET', 'POST'], '/apps/view/:token/*', (c) => {
    // An address that ends right after the token gives an empty name, which is the first page.
    const [, token, name = ''] = VIEW.exec(c.req.path) ?? [];
    return showApp(service, c, { app: withToken(service, token), name, source: 'link' });
  });

  return routes;
}
