import { parseUrl } from '@/lib/parseUrl';
import { isEndingOfSite, SITE_ENDINGS } from '@/lib/siteEndings';

const IS_FOREIGN = /[^\0-\x7f]/;
/** A capital one passes for an "l". */
const MAY_PASS = /[^\0-\x7f]|I/;
/** Chinese has no gaps between words: "请打开bank.com". */
const WORDS_BEFORE = /^\p{Script=Han}+(?=[\w.-]+$)/u;
const WORDS = /[^\s"'`|;,=&()<>[\]{}“”„«»「」『』（）《》【】，、；：]+/g;
/** With the name or scheme that makes it an address. */
const SITE = /^(?:\/+|@|([^/]+@|[a-z][\w+.-]*:\/\/(?:[^/?#]*@)?)?)([^\s/:?#@\\]*[^\s/:?#@\\!…])/i;

/** More often of variables than of sites. */
const OF_VARIABLES =
  /\.(?:call|date|email|events|group|host|id|info|link|map|name|next|open|page|parts|phone|select|style|target|top|total)$/;
/** Its accents are in plain sight, unlike those of "í" and "ņ": whoever reads it takes it for no other site. */
const PLAIN_NAME = /^[\w$àáâäèéêëòóôöùúûüñß]+\.\w+$/i;
const BEFORE_VALUE = /(?:\w[([]|\w\([^()\n]*,\s*|\$\{|\s[+*/!=]+\s|\breturn\s)$/;
const BEHIND_VALUE = /^(?:\(|\s[+*/!=]+\s)/;
/** As far as one looks for the call in which a word stands. */
const NEARBY = 80;

/** Whether it belongs to a variable, as in "print(größe.name)". Behind a command, the same word is a site. */
const isMember = (word: string, place: number, text: string): boolean =>
  OF_VARIABLES.test(word) &&
  PLAIN_NAME.test(word) &&
  (BEFORE_VALUE.test(text.slice(Math.max(0, place - NEARBY), place)) ||
    BEHIND_VALUE.test(text.slice(place + word.length, place + word.length + NEARBY)));

/** Code has an "I" in many names, as "lastItem.id" and "Info.plist", but hardly one at their end, or before these. */
const passesForL = (site: string, ending: string): boolean =>
  /[a-z]I(?![A-Za-z])/.test(site) || (/^(?:cn|com|net|org)$/.test(ending) && /[a-z]I|I[a-z]/.test(site));

/** In words, an address may have it anywhere. "am 3.In Berlin" only lacks a blank. */
const passesInWords = (site: string): boolean =>
  /[a-z]I|I[a-z]/.test(site) && !/^I?[^I]*\.I[a-z]+$/.test(site);

/** Of a mail address, without the words that stand right before it. */
const RECEIVER = /[\w.+%\u00c0-\u1fff-]+@$/;

/**
 * A text in which addresses with letters that may pass for others also say by which name they are called up. `as` tells
 * words from what runs.
 */
export const undisguised = (text: string, as: 'words' | 'code' = 'code'): string =>
  MAY_PASS.test(text)
    ? text.replace(WORDS, (word, place: number) => {
        if (!MAY_PASS.test(word)) return word;
        const [, lead = '', rest = ''] = SITE.exec(word) ?? [];
        const site = lead ? rest : rest.replace(WORDS_BEFORE, '');
        // As browsers read it.
        const plain = site
          .normalize('NFKC')
          .replace(/\u3002/g, '.')
          .replace(/\.$/, '')
          .toLowerCase();
        const ending = plain.split('.').at(-1) ?? '';
        const [receiver = ''] = RECEIVER.exec(lead) ?? [];
        const name = receiver.includes('I') && !/\/\//.test(lead) ? receiver.toLowerCase() : '';
        const passes = as === 'words' ? passesInWords(site) : passesForL(site, ending);
        const hidesL = lead ? name !== '' || site.includes('I') : passes;
        if (plain === ending || !(hidesL || IS_FOREIGN.test(site))) return word;
        // Names of files have foreign letters, too.
        const isSite = lead || (hidesL && as === 'code') ? SITE_ENDINGS.has(ending) : isEndingOfSite(ending);
        return isSite && !isMember(word, place, text)
          ? `${word} (${name}${parseUrl(`http://${plain}`)?.hostname ?? plain})`
          : word;
      })
    : text;
