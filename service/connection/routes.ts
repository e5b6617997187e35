/*
 * Reports the stored connection settings, and lets a second group of routes change them while the
 * service runs.
 */
import { Hono } from 'hono';
import { type ApiEnv, readBody } from '../core/http';
import type { Service } from '../core/service';

export function connectionRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();
  routes.get('/status', (c) => c.json({ status: 'ok' }));
  routes.get('/health', (c) => {
    const { net, appApiCn, appSite } = state.connection;
    // Keeps a cached answer from hiding a setting changed since.
    c.header('Cache-Control', 'no-store');
    return c.json({ net, app_api_cn: appApiCn, app_site: appSite });
  });
  return routes;
}

export function connectionSwitches({ state, changed }: Service) {
  const routes = new Hono<ApiEnv>();
  routes.post('/health', async (c) => {
    const { net, app_api_cn, app_site } = await readBody(c);
    const { connection } = state;
    // Null is a value of its own here, while a missing field leaves net as it was. Other values
    // are ignored, and the answer is still a success.
    if (net === 'cn' || net === 'global' || net === null) connection.net = net;
    if (typeof app_api_cn === 'boolean') connection.appApiCn = app_api_cn;
    if (typeof app_site === 'boolean') connection.appSite = app_site;
    changed();
    return c.json({ success: true });
  });
  return routes;
}
