import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import type { ApiEnv } from './http';
import type { Service } from './service';
import type { WebBuild } from './webBuild';

/** Stands in a browser for the number by which stores count builds. */
const BUILD = 100;

const NOT_BUILT =
  '<!doctype html><title>QEL AI</title><p>The app is not built yet: run <code>npm start</code>.';

/** The name changes with the content, so that it can be kept for ever. */
const HASHED = /[.-][0-9a-f]{32}(@\dx)?\.\w+(\.gz)?$/;

/** The built app. Every page of it is the same document; its router reads the address. */
export function webPages(
  { origins }: Service,
  folder: string | undefined,
  currentBuild: () => WebBuild | null,
) {
  const pages = new Hono<ApiEnv>();

  /** The page learns the addresses of this very service: any free port will do. */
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
        // Strangers' pages are shown in it: browsers that know this order let nothing in there connect to anybody.
        if (!path.endsWith('sealed.html')) return;
        c.header('Connection-Allowlist', '()');
        // Files that were seen before are also shown without a network.
        c.header('Cache-Control', 'public, max-age=86400');
      },
    });
    pages.get('*', (c, next) => (/\/(index\.html)?$/.test(c.req.path) ? next() : files(c, next)));
  }
  pages.get('*', (c, next) => {
    // Pictures and scripts that don't exist are missing, not the app.
    if (c.req.path !== '/' && !c.req.header('Accept')?.includes('text/html')) return next();
    c.header('Cache-Control', 'no-cache');
    // Nobody frames the app, and it frames only pages of ours, small apps and maps: no other place hears what is typed there.
    const { host } = new URL(origins.international);
    const frames = `'self' ${origins.mainland} http://*.${host} https://*.google.com`;
    c.header('Content-Security-Policy', `frame-ancestors 'none'; frame-src ${frames}`);
    return c.html(appPage());
  });
  return pages;
}
