import type { CitationSource } from '@/api/endpoints/chat/replySources';
import { inlineCopy } from '@/i18n/inlineCopy';
import { getLanguage } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';
import { parseUrl } from '@/lib/parseUrl';

const CHAT_HISTORY = inlineCopy({ en: 'Chat history', 'zh-CN': '聊天记录', 'zh-TW': '聊天記錄' });

/** Whether the source is a message in a room, not a web page. */
export const isChatHistory = ({ url }: CitationSource): boolean => url.startsWith('/');

export const looksLikeDomain = (text: string): boolean => /^[a-z\d-]+(?:\.[a-z\d-]+)+$/i.test(text.trim());

const withoutWww = (host: string) => host.replace(/^www\./i, '');

/** Search results come as redirects through these hosts. The real site is then in the source's name or title. */
const CLOUD_REDIRECT = /^(?!storage\.).+\.cloud\.google\.com$/;
const SEARCH_REDIRECT = /^(?:news\.)?google\.com$/;

const hostOf = ({ url }: CitationSource) => withoutWww(parseUrl(url)?.hostname ?? url);

const webDomain = memoize((source: CitationSource): string => {
  const { name, title } = source;
  const host = hostOf(source);
  if (host && !CLOUD_REDIRECT.test(host) && !SEARCH_REDIRECT.test(host)) return host;
  const domainInTexts = [name, title].find((text) => text && looksLikeDomain(text));
  return domainInTexts ? withoutWww(domainInTexts.trim()) : host;
});

export const siteDomain = (source: CitationSource): string =>
  isChatHistory(source) ? source.name?.trim() || CHAT_HISTORY[getLanguage()] : webDomain(source);

const SECOND_LEVEL =
  /^(?:ac|biz|co|com|edu|gen|go|gob|gov|idv|info|ltd|mil|ne|net|nic|or|org|plc|sch)\.[a-z]{2}$/;

/** The part of a host by which people know the site: "bbc" in "www.bbc.co.uk". */
export function siteLabel(host: string): string {
  const labels = host
    .trim()
    .toLowerCase()
    .replace(/^www\d*\./, '')
    .split('.')
    .filter(Boolean);
  if (labels.length < 2) return labels[0] ?? '';
  const [third = '', second = '', last = ''] = ['', ...labels].slice(-3);
  return third && SECOND_LEVEL.test(`${second}.${last}`) ? third : second;
}

/** "BBC" for "bbc", "Nature" for "nature". */
export const displaySiteLabel = (label: string): string =>
  label.length <= 3 ? label.toUpperCase() : label.charAt(0).toUpperCase() + label.slice(1);

export function citationSiteName(name: string, domain: string): string {
  const trimmedName = name.trim();
  if (trimmedName && !looksLikeDomain(trimmedName)) return trimmedName;
  return displaySiteLabel(siteLabel(trimmedName || domain)) || trimmedName || domain.trim();
}

export const givenName = ({ name }: CitationSource): string => name?.trim() ?? '';

const webName = memoize((source: CitationSource) => citationSiteName(givenName(source), webDomain(source)));

export const shortName = (source: CitationSource): string =>
  isChatHistory(source) ? siteDomain(source) : webName(source);

/** Different URLs of the same page have the same key. */
export const sourceUrlKey = memoize(({ url }: CitationSource): string => {
  const address = url.trim();
  if (!address) return '';
  const target = parseUrl(address, 'https://source.invalid');
  if (!target) return address;
  const host = target.hostname.replace(/^www\./, '');
  return host + (target.pathname.replace(/\/+$/, '') || '/') + target.search;
});
