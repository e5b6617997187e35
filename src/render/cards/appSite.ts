import { isOwnApiUrl } from '@/api/addresses/mediaAddresses';

/** The site that an app runs on; "" for the product's own. */
export function appSite(url: string): string {
  const [, host = '', path = ''] = /^https?:\/\/([^/?#]+)([^?#]*)/i.exec(url) ?? [];
  return !host || path.startsWith('/api/') || isOwnApiUrl(url) ? '' : host.toLowerCase();
}

/** It runs with rights of its own: only over a safe connection, or from the server itself. */
export const isSafeApp = (url: string) => /^https:\/\//i.test(url) || isOwnApiUrl(url);
