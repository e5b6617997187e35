import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { ApiEnv } from '../core/http';
import { connectorCatalogue } from './catalogue';

export function connectorRoutes() {
  const routes = new Hono<ApiEnv>();

  routes.get('/connectors/platforms', (c) => {
    signedIn(c);
    // Whoever asks for the list without drawings gets them all the same: there is no revision to compare.
    return c.json({ platforms: connectorCatalogue(), logo_rev: '' });
  });

  return routes;
}
