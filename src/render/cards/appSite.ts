import { isOwnApiUrl } from '@/api/addresses/mediaAddresses';
import { parseUrl } from '@/lib/parseUrl';
import { shortHost } from '@/lib/shortHost';
import { miniAppTokenFromUrl } from '../links/miniAppLinks';

/** The site that a card names under an app's title; "" for apps that our own server hosts. */
export const appSite = (url: string): string =>
  isOwnApiUrl(url) || miniAppTokenFromUrl(url) ? '' : shortHost(parseUrl(url)?.hostname ?? '');

/** Apps run with extra permissions, so only HTTPS pages and our own server are trusted. */
export const isSafeApp = (url: string) => /^https:\/\//i.test(url) || isOwnApiUrl(url);
