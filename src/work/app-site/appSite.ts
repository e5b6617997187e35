import type { AppSite } from '@/api/endpoints/work/miniApps';
import { withoutAccents } from '@/lib/foldText';

export type {
  AppSite,
  AppSiteAnalytics,
  AppSiteDay,
  AppSiteStatRow,
} from '@/api/endpoints/work/miniApps';

const ADDRESS = /^[a-z](?:[a-z\d]|-(?!-)){3,61}[a-z\d]$/;

/** Checks only the form of the name, not whether it is still free. */
export const isSiteAddress = (typed: string): boolean => ADDRESS.test(typed);

/** Drops characters that an address can't have: "Café" becomes "cafe". */
export const asSiteAddress = (typed: string): string =>
  withoutAccents(typed.toLowerCase()).replace(/[^a-z\d-]/g, '');

export const ownAddress = ({ slug, suggested_slug: suggested }: AppSite): string => slug || suggested || '';

/** Any unknown value means that everybody with the link can open the site. */
export function visibilityOf({ visibility }: AppSite): 'private' | 'users' | 'link' {
  if (!visibility || visibility === 'private') return 'private';
  return visibility === 'users' ? 'users' : 'link';
}
