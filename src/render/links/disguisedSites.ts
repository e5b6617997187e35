import { parseUrl } from '@/lib/parseUrl';
import { isEndingOfSite, SITE_ENDINGS } from '@/lib/siteEndings';

/** Behind a scheme also a capital "I", which passes for an "l". In code it stands in other names, too. */
const MAY_PASS = /[^\0-\x7f]|:\/\/[^/?#]*I/;
/** Chinese has no gaps between words: "请打开bank.com". */
const WORDS_BEFORE = /^\p{Script=Han}+(?=[\w.-]+$)/u;
const WORDS = /[^\s"'`|;,=&()<>[\]{}]+/g;
/** Behind a scheme and a name before "@". */
const SITE = /^(?:[^/]*@|[a-z][\w+.-]*:\/\/(?:[^/?#]*@)?)?([^\s/:?#@\\]*[^\s/:?#@\\!…])/i;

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

/** A text in which sites with letters that may pass for others also say by which name they are called up. */
export const undisguised = (text: string): string =>
  MAY_PASS.test(text)
    ? text.replace(WORDS, (word, place: number) => {
        const site = (SITE.exec(word)?.[1] ?? '').replace(word.includes('//') ? '' : WORDS_BEFORE, '');
        if (!MAY_PASS.test(word.includes('//') ? `://${site}` : site)) return word;
        // As browsers read it.
        const plain = site
          .normalize('NFKC')
          .replace(/\u3002/g, '.')
          .replace(/\.$/, '')
          .toLowerCase();
        const ending = plain.split('.').at(-1) ?? '';
        // Names of files have such letters, too.
        const isSite =
          plain !== ending && (word.includes('//') ? SITE_ENDINGS.has(ending) : isEndingOfSite(ending));
        return isSite && !isMember(word, place, text)
          ? `${word} (${parseUrl(`http://${plain}`)?.hostname ?? plain})`
          : word;
      })
    : text;
