import { isEndingOfSite, SITE_ENDINGS } from './siteEndings';

/** Runs of letters that addresses are made of. Chinese stands beside them without a gap. */
const WORDS = /[\w.+%@\u00c0-\u1fff-]+/g;
const LONGEST = 300;
const ADDRESS = /^(.+)\.([^.]+?)[.+%_-]*$/;
const IN_PATH = /(?<!:\/)[/?#=&]$/;

function isAddress(word: string, before: string): boolean {
  const [, name = '', ending = ''] = word.length > LONGEST ? [] : (ADDRESS.exec(word) ?? []);
  if (/.@/.test(name)) return SITE_ENDINGS.has(ending.toLowerCase());
  // Among capitals, an "I" is seen as what it is.
  const mayPass = word.includes('I') && /[a-z]/.test(word);
  return mayPass && !IN_PATH.test(before) && isEndingOfSite(ending.toLowerCase());
}

/**
 * Words with their mail addresses and sites in small letters: these lead to the same place, and a capital "I" passes
 * for an "l".
 */
export const withSmallAddresses = (text: string): string =>
  text.replace(WORDS, (word, place: number) =>
    isAddress(word, text.slice(Math.max(0, place - 3), place)) ? word.toLowerCase() : word,
  );
