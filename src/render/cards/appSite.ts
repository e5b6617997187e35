import { isOwnApiUrl } from '@/api/addresses/mediaAddresses';
import { parseUrl } from '@/lib/parseUrl';
import { siteEnd } from '@/lib/siteEnd';
import { miniAppTokenFromUrl } from '../links/miniAppLinks';

/** The site that an app runs on; "" for the product's own. */
export const appSite = (url: string): string =>
  isOwnApiUrl(url) || miniAppTokenFromUrl(url) ? '' : siteEnd(parseUrl(url)?.hostname ?? '');

/** It runs with rights of its own: only over a safe connection, or from the server itself. */
export const isSafeApp = (url: string) => /^https:\/\//i.test(url) || isOwnApiUrl(url);
