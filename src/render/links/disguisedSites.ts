import { asItLooks } from '@/lib/lookAlikes';
import {
  BEYOND_ASCII,
  GAPLESS_WORDS,
  isEnding,
  isSite,
  sameForAll,
  siteIn,
  withPlainSigns,
} from './siteWords';

/** The letters of Europe. Others beside Latin ones look like those, or like dust on them. */
const FOREIGN = /[^a-z\d\u00df-\u00f6\u00f8-\u017f_-]/;

/** With its marks taken off. It puts letters together in few ways: "gọogle" is none of its words. */
const VIETNAMESE =
  /^(?:(?=((?:ngh?|g[hi]?|[cknpt]h|qu|tr|[bcdđghklmnprstvx])?[aeiouy]+(?:[cn]h|ng|[cmnpt])?|\d+|-))\1)+$/;
const isVietnamese = (name: string) =>
  !BEYOND_ASCII.test(name) || VIETNAMESE.test(name.normalize('NFD').replace(/\p{M}/gu, ''));

/** Letters that pass for others: of other alphabets, or Chinese ones that read as "/". */
export function isDisguised(site: string): boolean {
  if (!BEYOND_ASCII.test(site)) return false;
  const name = withPlainSigns(site).toLowerCase();
  if (!/\.[a-z]+$/.test(name)) return false;
  const pieces = name.split(GAPLESS_WORDS);
  const parts = pieces.flatMap((piece) => piece.split('.'));
  // Vietnamese has more accents than Europe.
  const isForeign = name.endsWith('.vn')
    ? (part: string) => !isVietnamese(part)
    : (part: string) => FOREIGN.test(part);
  return (
    parts.some((part) => BEYOND_ASCII.test(part) && !BEYOND_ASCII.test(asItLooks(part))) ||
    parts.some((part) => /[a-z]/.test(part) && isForeign(part)) ||
    pieces.slice(0, -1).some((piece) => isSite(piece))
  );
}

const endingOf = (site: string) => site.split(/[.\u3002\uff0e]/).at(-1) ?? '';

/** A text in which addresses with such letters also say what they are. */
export const undisguised = (text: string): string =>
  BEYOND_ASCII.test(text)
    ? text.replace(/[^\s"'`|;&()<>]+/g, (word) => {
        const site = siteIn(word.replace(/^[^/]*@/, ''));
        // Names of files in Vietnamese have such letters, too.
        return isEnding(endingOf(site)) && isDisguised(site) ? `${word} (${sameForAll(site)})` : word;
      })
    : text;
