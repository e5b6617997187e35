import { escapeLinkTarget, escapeSelectionMarkdown } from '../citations/citationChipMarkup';
import { unglued } from '../links/siteDashes';
import type { MarkdownElement } from '../markdown/markdownElement';

/** The native text view gives links their looks by their targets. This one leads to the same place without it. */
export const SITE_SCHEME = 'qelsite:';

/** Somebody who writes such a link gets nowhere: no site would stand beside it. */
export const ordinaryTarget = (target: string): string => (target.startsWith(SITE_SCHEME) ? '#' : target);

/** As wide as a usual blank, which sites in the words of others have before them. Each says on which side of it the site is. */
const BEFORE_SITE = '\u2005';
const BEHIND_SITE = '\u2004';

/** The site beside the words of a link, as the native text view shows it: small, and without a line. */
export function siteMarkup({ href = '', site = '', at }: MarkdownElement['attributes']): string {
  // Among words from the right, "163.com" would be drawn as "com.163".
  const name = `^${escapeSelectionMarkdown(`(\u200e${site})`)}^`;
  return `[${at === 'start' ? name + BEHIND_SITE : BEFORE_SITE + name}](<${SITE_SCHEME}${escapeLinkTarget(href)}>)`;
}

const IN_SELECTION = new RegExp(`${BEFORE_SITE}\\([^()\\n]+\\)|\\([^()\\n]+\\)${BEHIND_SITE}`, 'g');

/** Selected text without the sites of its links, and without what keeps others in their lines. */
export const withoutSites = (selected: string): string => unglued(selected.replace(IN_SELECTION, ''));

export const withoutSiteScheme = (target: string): string =>
  target.startsWith(SITE_SCHEME) ? target.slice(SITE_SCHEME.length) : target;
