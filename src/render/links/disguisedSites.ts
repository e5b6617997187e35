import { parseUrl } from '@/lib/parseUrl';
import { isEndingOfSite, SITE_ENDINGS } from '@/lib/siteEndings';
import { withSmallClearI } from './clearCapitals';

const EAST_ASIAN = '[\\u3040-\\u30ff\\u3400-\\u9fff\\uac00-\\ud7a3]';

const IS_FOREIGN = /[^\0-\x7f]/;
/** A capital one passes for an "l". */
const MAY_PASS = /[^\0-\x7f]|I/;
/** Chinese has no gaps between words: "请打开bank.com", "１．AI". */
const WORDS_BEFORE = new RegExp(`^(?:\\p{N}+[.．。])?${EAST_ASIAN}*(?=(?:[\\w.。-]+${EAST_ASIAN}*)?$)`, 'u');
/** Nobody misreads "1.手机" and "App。手机". */
const IS_PLAIN = new RegExp(`^[\\w.。-]+${EAST_ASIAN}*$`);
/** Surely something else follows: "见bank.com。谢谢", "见https://…". */
const BETWEEN = new RegExp(`。(?<=\\.[a-z]+。)(?=${EAST_ASIAN})|${EAST_ASIAN}(?=[a-z]+://)`, 'gi');
/** The next sentence begins, unless they stand in an address: "记录。AI". In "bаnk。com", the sign is a dot. */
const SENTENCE_END = new RegExp(`[.．。｡](?<=(?:${EAST_ASIAN}|々).|[^\\p{L}\\p{M}\\p{N}-][。｡])`, 'gu');
const IN_ADDRESS = /:\/\/|[\w.+%\u00c0-\u1fff-]@/;
const IN_MOSCOW = /^г(?:ор)?\.москва$/;
const GAPS = '\\s"\'`|;,&()<>[\\]{}“”„«»「」『』（）《》【】，、；：';
const WORDS = new RegExp(`[^=${GAPS}]+`, 'g');
/** What may be one address: "https://a.com/Ohio_(USA)?q=a&page=2". */
const ADDRESSES = new RegExp(`[^${GAPS}]+(?:[&,;]+[^${GAPS}]+|[(<[{][^${GAPS}]*[)>\\]}][^${GAPS}]*)*`, 'g');
const HAS_PATH = /[^/][/?#][^/]/;
/** With the name or scheme that makes it an address. */
const SITE = /^(?:\/+|@|([^/]+@|[a-z][\w+.-]*:\/\/(?:[^/?#]*@)?)?)([^\s/:?#@\\]*[^\s/:?#@\\!…。])/i;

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

/** The parts of a word that may each be a site. */
const sentencesIn = (word: string): string[] =>
  word
    .replace(BETWEEN, '$&\n')
    .split('\n')
    .flatMap((part) => {
      const address = part.search(IN_ADDRESS);
      const words = address < 0 ? part : part.slice(0, address);
      return (words.replace(SENTENCE_END, '$&\n') + part.slice(words.length)).split('\n');
    });

/** By which name the site in a word is called up, if its letters may pass for others. */
function realName(written: string, as: 'words' | 'code'): string {
  const word = withSmallClearI(written);
  if (!MAY_PASS.test(word)) return '';
  const [, lead = '', rest = ''] = SITE.exec(word) ?? [];
  const site = lead ? rest : rest.replace(WORDS_BEFORE, '');
  // As browsers read it.
  const plain = site
    .normalize('NFKC')
    .replace(/\u3002/g, '.')
    .replace(/^\.+|\.$/g, '')
    .toLowerCase();
  const ending = plain.split('.').at(-1) ?? '';
  const [receiver = ''] = RECEIVER.exec(lead) ?? [];
  const name = receiver.includes('I') && !/\/\//.test(lead) ? receiver.toLowerCase() : '';
  const passes = as === 'words' ? passesInWords(site) : passesForL(site, ending);
  const hidesL = lead ? name !== '' || site.includes('I') : passes;
  const isForeign = IS_FOREIGN.test(site) && (lead !== '' || !(IS_PLAIN.test(site) || IN_MOSCOW.test(plain)));
  if (plain === ending || !(hidesL || isForeign)) return '';
  // Names of files have foreign letters, too.
  const isSite = lead || (hidesL && as === 'code') ? SITE_ENDINGS.has(ending) : isEndingOfSite(ending);
  return isSite ? name + (parseUrl(`http://${plain}`)?.hostname ?? plain) : '';
}

/**
 * A text in which addresses with letters that may pass for others also say by which name they are called up. `as` tells
 * words from what runs.
 */
export function undisguised(text: string, as: 'words' | 'code' = 'code'): string {
  if (!MAY_PASS.test(text)) return text;
  return text.replace(ADDRESSES, (address, start: number) => {
    let hasPath = false;
    let namesBehind = '';
    const shown = address.replace(WORDS, (words, place: number) => {
      let end = start + place;
      const sentences = sentencesIn(words);
      return sentences
        .map((word, index) => {
          end += word.length;
          hasPath ||= HAS_PATH.test(word);
          const name = realName(word, as);
          const beside = name && !isMember(word, end - word.length, text) ? ` (${name})` : '';
          // Whoever copies the address gets all of it.
          if (!hasPath || index < sentences.length - 1) return word + beside;
          namesBehind += beside;
          return word;
        })
        .join('');
    });
    return shown + namesBehind;
  });
}
