/*
 * Assembles the HTTP service for both ports from middleware and groups of routes. Hono runs them
 * in the order in which they are added, so the order is part of the behaviour: host and fault
 * checks come first, then CORS, published apps, the API, the `/dev` switches and at last the
 * pages. Refusals thrown on the way reach one error handler, which turns them into JSON. The fault
 * and web build objects are made once per app and shared by the middleware and the switches that
 * control them.
 */
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { identify } from '../account/signedIn';
import { publishedApps } from '../apps/visitRoutes';
import { apiRoutes, devRoutes } from '../features';
import { modelViewer } from '../previews/modelViewer';
import { buildFile } from '../releases/routes';
import { createFaults } from './faults';
import { type ApiEnv, type PortName, Refusal, readBody, refuse } from './http';
import { isOwnOrigin, rememberName } from './origins';
import type { Service } from './service';
import { sitePages } from './sitePages';
import { createWebBuild } from './webBuild';
import { webPages } from './webPages';

/** Response headers that pages of the other port may read. */
const EXPOSED_HEADERS = [
  'X-QEL-Credit-Unit',
  'X-QEL-Queue',
  'X-QEL-Message-Accepted',
  'X-Client-Update',
  'Retry-After',
  'ETag',
  'Accept-Ranges',
  'Content-Range',
  'Content-Length',
];

type AppOptions = {
  dev: boolean;
  webFolder?: string;
  reset(): void;
  /** Closes a port's sockets and refuses new ones until it is up again. */
  setSocketsUp(port: PortName, up: boolean): void;
};

export function createApp(service: Service, { dev, webFolder, reset, setSocketsUp }: AppOptions) {
  const app = new Hono<ApiEnv>();
  const faults = createFaults();
  const build = createWebBuild(webFolder);

  app.onError((error, c) => {
    if (error instanceof Refusal) return c.json({ detail: error.detail }, error.status, error.headers);
    // Only the path: queries may contain tokens.
    console.error(`${c.req.method} ${c.req.path}:`, error);
    return c.json({ detail: 'Internal error' }, 500);
  });
  app.notFound((c) => c.json({ detail: 'Not found' }, 404));

  app.use(rememberName);
  // Stands before CORS, so a port that is down breaks preflight requests too.
  app.use(faults.refuseWhenDown);
  app.use(
    cors({
      // With null the answer gets no `Access-Control-Allow-Origin` header, and browsers keep it
      // from the page.
      origin: (origin) => (isOwnOrigin(origin) ? origin : null),
      allowMethods: ['GET', 'HEAD', 'POST', 'PUT', 'PATCH', 'DELETE'],
      exposeHeaders: EXPOSED_HEADERS,
      maxAge: 600,
    }),
  );

  app.use(publishedApps(service));

  const api = new Hono<ApiEnv>();
  api.use(build.hintWhenUrgent);
  // A fault with a status answers here, before `identify` or any route runs.
  api.use(faults.failWhenAsked);
  api.use(identify(service));
  api.use(async (c, next) => {
    c.header('X-QEL-Credit-Unit', String(service.state.usage.unit));
    await next();
    // Must follow the route, so that the change is reported once the route has made it. GET
    // requests report none.
    if (c.req.method !== 'GET') service.changed();
  });
  for (const routes of apiRoutes) api.route('/', routes(service));

  // Each port has its own API root with the same routes. WebSocket requests don't say which port they came
  // by, so both roots accept them.
  app.use('/api/*', (c, next) => (c.env.port === 'mainland' ? refuse(404, 'Not found') : next()));
  // Tests for the wrong port, not for the right one, so that a request with no known port passes.
  app.use('/app-api/*', (c, next) => (c.env.port === 'international' ? refuse(404, 'Not found') : next()));
  app.route('/api', api);
  app.route('/app-api', api);

  if (dev) {
    const switches = new Hono<ApiEnv>();
    // Any web page could post to localhost, though it couldn't read the answer.
    switches.use((c, next) => {
      // Browsers send `Origin` with a POST to another origin. Requests without the header, as
      // command line tools send them, pass.
      const origin = c.req.header('Origin');
      return !origin || isOwnOrigin(origin) ? next() : refuse(403, 'Only for this machine');
    });
    switches.post('/reset', (c) => {
      faults.clear();
      build.reset();
      reset();
      return c.json({ success: true });
    });
    switches.post('/fail', async (c) => {
      faults.add(await readBody(c));
      return c.json({ success: true });
    });
    switches.post('/calm', (c) => {
      faults.clear();
      return c.json({ success: true });
    });
    switches.post('/build', (c) => c.json(build.makeNewer()));
    switches.post('/urgent', (c) => {
      build.setUrgent();
      return c.json({ success: true });
    });
    switches.post('/origin', async (c) => {
      const { port, up } = await readBody(c);
      // `port` may be a name or a number: if the mainland origin ends in `:4821`, then 4821 picks
      // mainland. Everything else means international.
      const name =
        port === 'mainland' || service.origins.mainland.endsWith(`:${port}`) ? 'mainland' : 'international';
      // HTTP requests and WebSockets are tracked apart, so both must be switched. Only a literal
      // `true` brings the port up.
      faults.setUp(name, up === true);
      setSocketsUp(name, up === true);
      return c.json({ success: true });
    });
    for (const routes of devRoutes) switches.route('/', routes(service));
    app.route('/dev', switches);
  }

  app.route('/', sitePages());
  app.route('/', modelViewer());
  app.route('/', buildFile());
  // Guards only what is added after it: the routes above are reached from both ports, the web
  // pages just from the international one.
  app.use((c, next) => (c.env.port === 'international' ? next() : refuse(404, 'Not found')));
  app.route('/', webPages(service, webFolder, build.current));
  return app;
}
