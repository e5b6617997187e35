import { useQuery } from '@tanstack/react-query';
import { config } from '@/config';
import { myAppsQuery } from '@/files/myApps';
import { readsLikeOurs } from '@/i18n/productNames';
import { parseUrl } from '@/lib/parseUrl';
import { miniAppTokenFromUrl } from '../links/miniAppLinks';

/** Somebody else's app under our name would pass for one of ours. A reply may name any app, whoever made it. */
export function useIsPosing(title: string, url: string): boolean {
  const isLikeOurs = readsLikeOurs(title);
  const token = isLikeOurs && miniAppTokenFromUrl(parseUrl(url, config.webOrigin)?.href ?? '');
  const { data: own } = useQuery({ ...myAppsQuery, enabled: Boolean(token) });
  return isLikeOurs && !own?.some((app) => app.token?.toLowerCase() === token);
}
