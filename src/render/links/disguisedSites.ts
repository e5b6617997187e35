import { asItLooks } from '@/lib/lookAlikes';
import { BEYOND_ASCII, GAPLESS, isEnding, isFileEnding, sameForAll, siteIn } from './siteWords';

/** The letters of Europe. Others beside Latin ones look like those, or like dust on them. */
const FOREIGN = /[^a-z\d\u00df-\u00f6\u00f8-\u017f_-]/;
/** A missing or added dot, a stroke, or what hangs below a letter is lost in the line under a link: "amazoņ", "twıtter". */
const DUST = /[\u0100-\u02ff]|[\u0307\u0316-\u0333]/;
const isEuropean = (name: string) => !FOREIGN.test(name) && !DUST.test(name.normalize('NFD'));
/** Nobody sees an accent in place of a dot, as in "bínance", but where people write such letters it is honest. */
const ACCENT_FOR_DOT = /^(?!.*\.(?:br|cat|es|fr|hu|is|it|lv|pt|ro|vn)$).*[il]\p{M}/u;

/** With its marks taken off. It puts letters together in few ways: "gọogle" is none of its words. */
const VIETNAMESE =
  /^(?:(?=((?:ngh?|g[hi]?|[cknpt]h|qu|tr|[bcdđghklmnprstvx])?[aeiouy]+(?:[cn]h|ng|[cmnpt])?|\d+|-))\1)+$/;
const isVietnamese = (name: string) =>
  !BEYOND_ASCII.test(name) || VIETNAMESE.test(name.normalize('NFD').replace(/\p{M}/gu, ''));

const IS_GAPLESS = new RegExp(`^${GAPLESS}+$`, 'u');

/** As browsers read it. */
const withPlainDots = (site: string) => site.normalize('NFKC').replace(/\u3002/g, '.');

/** Letters that pass for others: of other alphabets, or Chinese ones that read as "/". */
export function isDisguised(site: string): boolean {
  if (!BEYOND_ASCII.test(site)) return false;
  const name = withPlainDots(site).toLowerCase();
  if (!/\.[a-z]+$/.test(name)) return false;
  if (ACCENT_FOR_DOT.test(name.normalize('NFD'))) return true;
  const isHonest = (part: string) =>
    !BEYOND_ASCII.test(part) ||
    IS_GAPLESS.test(part) ||
    // Vietnamese has more accents than Europe.
    (name.endsWith('.vn') ? isVietnamese(part) : isEuropean(part)) ||
    !(/[a-z]/.test(part) || !BEYOND_ASCII.test(asItLooks(part)));
  return !name.split('.').every(isHonest);
}

const endingOf = (site: string) => withPlainDots(site).split('.').at(-1) ?? '';

/** A text in which addresses with such letters also say what they are. */
export const undisguised = (text: string): string =>
  BEYOND_ASCII.test(text)
    ? text.replace(/[^\s"'`|;&()<>]+/g, (word) => {
        const site = siteIn(word.replace(/^[^/]*@/, ''));
        const ending = endingOf(site);
        // Names of files have such letters, too.
        const isSite = isEnding(ending) && (word.includes('//') || !isFileEnding(ending));
        return isSite && isDisguised(site) ? `${word} (${sameForAll(site)})` : word;
      })
    : text;
