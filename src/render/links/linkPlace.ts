import MarkdownParser from 'markdown-it';
import { parseUrl } from '@/lib/parseUrl';

const addresses = new MarkdownParser().linkify.set({ fuzzyLink: true, fuzzyEmail: true });

/** "README.md" is no site, though countries have these endings. */
const FILE = /^[^/:@]+\.(?:cc|md|pl|pm|ps|py|rs|sh|so)$/i;
const SITE = /^(?:https?:\/\/)?(?:www\.)?([^\s/:?#@\\]+)/i;

/** As a reader takes it: "https://bank.example@other.example" names the bank. */
const siteIn = (address: string) => SITE.exec(address)?.[1]?.toLowerCase();

/** The site or mail address to which a link leads; "" for other links. */
export function placeOf(link: string): string {
  const { protocol = '', hostname = '', pathname = '' } = parseUrl(link) ?? {};
  if (protocol === 'mailto:') return pathname;
  return /^https?:$/.test(protocol) ? hostname : '';
}

/** Where a link really leads whose text names another place; "" for an honest one. */
export function hiddenPlace(text: string, link: string): string {
  if (!/[.:]/.test(text) || (text === link && !link.includes('@'))) return '';
  const real = placeOf(link);
  if (!real) return '';
  const isMail = /^mailto:/i.test(link.trim());
  const isHonest = (named: { schema: string; text: string }) => {
    if (FILE.test(named.text)) return true;
    if ((named.schema === 'mailto:') !== isMail) return false;
    return isMail ? named.text.toLowerCase() === real.toLowerCase() : siteIn(named.text) === siteIn(real);
  };
  return (addresses.match(text) ?? []).every(isHonest) ? '' : real;
}
