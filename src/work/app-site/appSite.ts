import type { AppSite } from '@/api/endpoints/work/miniApps';
import { withoutAccents } from '@/lib/foldText';

export type {
  AppSite,
  AppSiteAnalytics,
  AppSiteDay,
  AppSiteStatRow,
} from '@/api/endpoints/work/miniApps';

const ADDRESS = /^[a-z](?:[a-z\d]|-(?!-)){3,61}[a-z\d]$/;

export const isSiteAddress = (typed: string): boolean => ADDRESS.test(typed);

export const asSiteAddress = (typed: string): string =>
  withoutAccents(typed.toLowerCase()).replace(/[^a-z\d-]/g, '');

export const ownAddress = ({ slug, suggested_slug: suggested }: AppSite): string => slug || suggested || '';

/** Unknown values mean that everybody with the link can open the site. */
export function visibilityOf({ visibility }: AppSite): 'private' | 'users' | 'link' {
  if (!visibility || visibility === 'private') return 'private';
  return visibility === 'users' ? 'users' : 'link';
}
