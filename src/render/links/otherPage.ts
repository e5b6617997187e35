import { config } from '@/config';
import { addressAsItLooks, signsInSight } from '@/lib/namesSite';
import { parseUrl } from '@/lib/parseUrl';
import { EAST_ASIAN } from '@/lib/siteEnd';
import { readableAddress, readUriPart } from '@/lib/uriPart';

/** Browsers take "\" for the stroke in addresses, and people these signs. Round quotes are made of straight ones. */
const asRead = (text: string) =>
  addressAsItLooks(signsInSight(text))
    .replace(/[\\\u2044\u2215\u29f8]/g, '/')
    .replace(/[‘’]/g, "'");

/** A sentence ends or goes on behind an address: "github.com/ann)，谢谢". */
const SENTENCE_BEHIND = new RegExp(`^[^\\p{L}\\p{N}_-]*(?:$|${EAST_ASIAN})`, 'u');

/** "wa.me/+49…" is "wa.me/49…", and both addresses of a page or of code are in use. */
const LEFT_OUT = /^\+(?=\d)|\.(?:git|html?)(?![\w.-])/g;

/** Whether a part of an address is the one that is read: "/an..." may be "/ann". */
function isSame(readPart: string, part: string): boolean {
  const [read = '', real = ''] = [readPart, part].map((text) =>
    asRead(readUriPart(text)).replace(LEFT_OUT, ''),
  );
  return read.endsWith('...')
    ? real.startsWith(read.slice(0, -3))
    : read.startsWith(real) && SENTENCE_BEHIND.test(read.slice(real.length));
}

const namesIn = ({ pathname }: URL) => pathname.split(/\/|%2f/i).filter(Boolean);

/** What an address asks for under these names, in whichever order. */
const askedIn = ({ searchParams }: URL, names: ReadonlySet<string>) =>
  [...searchParams]
    .map(([name, value]) => [name.toLowerCase(), value] as const)
    .flatMap(([name, value]) => (names.has(name) ? `${name}=${value}` : []))
    .sort()
    .join('&');

/** Where a link leaves the address that is read; "" when it only adds something. */
function otherWay(read: URL, target: URL): string {
  const names = namesIn(target);
  const fork = namesIn(read).findIndex((name, at) => !isSame(name, names[at] ?? ''));
  if (names[fork]) return `/${names.slice(0, fork + 1).join('/')}${names.length > fork + 1 ? '/…' : ''}`;
  const asked = new Set(read.searchParams.keys());
  const isSameSearch =
    isSame(read.search, target.search) || isSame(askedIn(read, asked), askedIn(target, asked));
  return fork < 0 && isSameSearch && (!read.hash || isSame(read.hash, target.hash))
    ? ''
    : target.pathname + target.search + target.hash;
}

/** Brackets stand around it. */
const asNamed = (way: string) =>
  signsInSight(readableAddress(way)).replace(/\(/g, '%28').replace(/\)/g, '%29');

const LONG_NUMBER = /(?:\+\s*)?\d(?:[\s()./-]*\d){6,}/g;
const longNumbers = (text: string): readonly string[] =>
  text.normalize('NFKC').replace(/\(0\)/g, '').match(LONG_NUMBER) ?? [];
const digitsOf = (number: string) => number.replace(/\D/g, '');

/** There, each number is a person. */
const CHATS = /(?:^|\.)(?:wa\.me|whatsapp\.com|signal\.me|t\.me|zalo\.me)$/;

/** Whoever calls from abroad leaves out the "0" or "8" before a number, and dials the country's instead. */
function isSameNumber(read: string, called: string): boolean {
  const known = digitsOf(read);
  const real = digitsOf(called);
  return read.startsWith('+')
    ? real.replace(/^0+/, '') === known
    : real.endsWith(known.replace(/^(?:0+|8)/, ''));
}

/** All that may say whose chat it is, and not what is written there. */
const calledIn = ({ pathname, searchParams, hash }: URL) =>
  [
    ...pathname.split('/'),
    ...[...searchParams].flatMap(([name, value]) => (name === 'text' ? [] : [value])),
    ...hash.split('/'),
  ].flatMap((part) => longNumbers(readUriPart(part)));

/** The page of another number than the one in the words: a chat with somebody else. */
export function otherNumber(words: string, link: string): string {
  const numbers = longNumbers(words);
  const target = numbers.length ? parseUrl(link) : null;
  if (!target || !/^https?:$/.test(target.protocol)) return '';
  const way = target.pathname + target.search;
  if (CHATS.test(target.hostname)) {
    const isNamed = calledIn(target).every((called) => numbers.some((read) => isSameNumber(read, called)));
    return isNamed ? '' : asNamed(way + target.hash);
  }
  const isNamed = numbers.some((number) => way.includes(digitsOf(number).slice(-7)));
  return isNamed || !/\d{7}/.test(way) ? '' : asNamed(way);
}

/**
 * The page to which a link leads when its words read as another one of the same site: on "wa.me" or "github.com",
 * each is somebody else's.
 */
export function otherPage(words: string, link: string, site: string): string {
  if (words === link) return '';
  // A capital "I" passes for an "l".
  const named = site.replace(/\W/g, '\\$&').replace(/[il1]/g, '[il1|]');
  const pages = [...asRead(words).matchAll(new RegExp(`${named}\\.?(?::\\d+)?([/?#]\\S*)`, 'g'))];
  const target = pages.length ? parseUrl(link, config.webOrigin) : null;
  // What our service brings from there has an address of ours.
  if (!target?.hostname.endsWith(site)) return '';
  // The first page of a site is nobody else's.
  if (target.pathname + target.search + target.hash === '/') return '';
  for (const [, page = ''] of pages) {
    const read = parseUrl(`https://${site}${page.replace(/\.{3}.*/, '...')}`);
    const way = read ? otherWay(read, target) : '';
    if (way) return asNamed(way);
  }
  return '';
}
