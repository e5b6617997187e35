import type { AppSite } from '@/api/endpoints/work/miniApps';
import { withoutAccents } from '@/lib/foldText';

export type {
  AppSite,
  AppSiteAnalytics,
  AppSiteDay,
  AppSiteStatRow,
} from '@/api/endpoints/work/miniApps';

/** The part of the host name that users choose, such as "my-shop". 5 to 63 characters, no double hyphens. */
const SITE_ADDRESS = /^[a-z](?:[a-z\d]|-(?!-)){3,61}[a-z\d]$/;

export const isSiteAddress = (typed: string): boolean => SITE_ADDRESS.test(typed);

/** Removes what an address can't contain: "Café 24!" becomes "cafe24". */
export const toSiteAddress = (typed: string): string =>
  withoutAccents(typed.toLowerCase()).replace(/[^a-z\d-]/g, '');

export const currentOrSuggestedAddress = ({ slug, suggested_slug: suggested }: AppSite): string =>
  slug || suggested || '';

/** True for a new host name that browsers can't find yet. */
export const isPropagating = (site: AppSite | undefined): boolean =>
  site?.published === true && site.dns_ready === false;

/** Unknown values mean that everybody with the link can open the site. */
export function visibilityOf({ visibility }: AppSite): 'private' | 'users' | 'link' {
  if (!visibility || visibility === 'private') return 'private';
  return visibility === 'users' ? 'users' : 'link';
}
