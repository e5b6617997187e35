import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import type { ApiEnv } from './http';
import type { Service } from './service';
import type { WebBuild } from './webBuild';

/** Stands in browsers for the build number of the stores. */
const BUILD = 100;

const NOT_BUILT =
  '<!doctype html><title>QEL AI</title><p>The app is not built yet: run <code>npm start</code>.';

/** Names with a content hash can be cached for ever. */
const HASHED = /[.-][0-9a-f]{32}(@\dx)?\.\w+(\.gz)?$/;

/** The built app. Every path gets the same document, whose router reads the address. */
export function webPages(
  { origins }: Service,
  folder: string | undefined,
  currentBuild: () => WebBuild | null,
) {
  const pages = new Hono<ApiEnv>();

  /** Tells the page the addresses of this service, which may run on any port. */
  const appPage = () => {
    const settings = JSON.stringify({
      internationalOrigin: origins.international,
      mainlandOrigin: origins.mainland,
      webOrigin: origins.international,
      developerPages: true,
      build: BUILD,
      webBuild: currentBuild(),
    });
    if (!folder) return NOT_BUILT;
    const page = readFileSync(join(folder, 'index.html'), 'utf8');
    return page.replace('</head>', () => `<script>globalThis.durivSettings = ${settings};</script></head>`);
  };

  pages.get('/build.json', (c) => {
    c.header('Cache-Control', 'no-store');
    return c.json(currentBuild());
  });

  if (folder) {
    const files = serveStatic<ApiEnv>({
      root: folder,
      precompressed: true,
      onFound(path, c) {
        c.header('Cache-Control', HASHED.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache');
      },
    });
    pages.get('*', (c, next) => (/\/(index\.html)?$/.test(c.req.path) ? next() : files(c, next)));
  }
  pages.get('*', (c, next) => {
    // A missing picture or script is a 404, not the app's document.
    if (c.req.path !== '/' && !c.req.header('Accept')?.includes('text/html')) return next();
    c.header('Cache-Control', 'no-cache');
    // Nobody may embed the app, and it may embed only our own pages, small apps and maps.
    const { host } = new URL(origins.international);
    const frames = `'self' ${origins.mainland} http://*.${host} https://*.google.com`;
    c.header('Content-Security-Policy', `frame-ancestors 'none'; frame-src ${frames}`);
    return c.html(appPage());
  });
  return pages;
}
