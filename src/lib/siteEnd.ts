import { toUnicode } from 'punycode.js';
import { config } from '@/config';
import { parseUrl } from './parseUrl';

/** As many as fit into the narrowest line. */
const MOST_LETTERS = 22;

const SECOND_LEVEL =
  'ac|biz|co|com|edu|gen|go|gob|gouv|gov|govt|gub|gv|idv|info|ltd|mil|ne|net|nic|or|org|plc|sch';
const ENDING = new RegExp(`^(?:(?:${SECOND_LEVEL})\\.[a-z]{2}|[^.]*)\\.?$`);
/** Below these, everybody has pages. Ours holds the apps that people publish. */
const SITES_OF_MANY = new Set([
  parseUrl(config.webOrigin)?.hostname.replace(/^www\./, ''),
  ...'blogspot.com firebaseapp.com github.io gitlab.io herokuapp.com myshopify.com netlify.app onrender.com'.split(
    ' ',
  ),
  ...'pages.dev s3.amazonaws.com vercel.app web.app webflow.io wixsite.com wordpress.com workers.dev'.split(
    ' ',
  ),
]);

/** "com", "co.uk" and "com.vn" are nobody's. */
export const isEnding = (host: string): boolean => ENDING.test(host) || SITES_OF_MANY.has(host);

/**
 * A site is whose the end of its name says: of a long one, only that is shown. Its owner's name stays whole, since
 * "loginbank.com" isn't "bank.com".
 */
function endOf(host: string): string {
  if (host.length <= MOST_LETTERS) return host;
  const parts = host.split(/(?<=\.)|(?=@)/);
  let end = '';
  while (parts.length && (isEnding(end) || `…${parts.at(-1)}${end}`.length <= MOST_LETTERS))
    end = parts.pop() + end;
  return parts.length ? `…${end}` : end;
}

/** Chinese, Japanese and Korean letters. Words of them stand beside others without a gap. */
export const EAST_ASIAN = '[\\u3040-\\u30ff\\u3400-\\u9fff\\uac00-\\ud7a3]';
const ALL_EAST_ASIAN = new RegExp(`^${EAST_ASIAN}+$`);

/** "xn--fiqs8s" is "中国", which passes for no Latin name. Cyrillic letters and accents do. */
function readPart(part: string): string {
  try {
    const read = toUnicode(part);
    return ALL_EAST_ASIAN.test(read) ? read : part;
  } catch {
    return part;
  }
}

/** Lines may end behind these. */
const UNGLUED = new RegExp(`[-…]|${EAST_ASIAN}`, 'g');

/** As it is shown, in one line where there is room: "bank.com" below "my-" would read as another site. */
export const siteEnd = (host: string): string =>
  endOf(host.split('.').map(readPart).join('.')).replace(UNGLUED, '$&\u2060');
