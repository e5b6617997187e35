import { AsyncLocalStorage } from 'node:async_hooks';
import type { MiddlewareHandler } from 'hono';
import { refuse } from './http';

/**
 * This machine's names: for itself, for pages that need another origin than the app's, and for Android
 * emulators.
 */
const OWN_NAMES = ['localhost', 'pages.localhost', '127.0.0.1', '[::1]', '10.0.2.2'];

const nameAsked = new AsyncLocalStorage<string>();
const originAt = (port: number) => `http://${nameAsked.getStore() ?? 'localhost'}:${port}`;

/** Both origins, without a final slash, with the host name of the running request. */
export type Origins = { readonly international: string; readonly mainland: string };

export const originsAt = (ports: Readonly<Record<keyof Origins, number>>): Origins => ({
  get international() {
    return originAt(ports.international);
  },
  get mainland() {
    return originAt(ports.mainland);
  },
});

export function isOwnOrigin(origin: string): boolean {
  const [, name = ''] = /^https?:\/\/(.+?)(?::\d+)?$/.exec(origin) ?? [];
  return OWN_NAMES.includes(name);
}

/**
 * Any web page can let its own domain resolve to this machine (DNS rebinding). Numeric addresses and
 * localhost names can't.
 */
const LEADS_HERE = /^(?:[\d.]+|\[[\da-f:.]+\]|(?:[\w-]+\.)*localhost)$/i;

/** Addresses in the answer use the host name of the request. */
export const rememberName: MiddlewareHandler = (c, next) => {
  const name = c.req.header('Host')?.replace(/:\d+$/, '') ?? '';
  if (!LEADS_HERE.test(name)) refuse(403, 'Only for this machine');
  return OWN_NAMES.includes(name) ? nameAsked.run(name, next) : next();
};
