import { withoutHidden } from './hiddenCharacters';
import { asItLooks } from './lookAlikes';
import { isEndingOfSite } from './siteEndings';

const EAST_ASIAN = '[\\u3040-\\u30ff\\u3400-\\u9fff\\uac00-\\ud7a3]';

/** In plain letters and dots, also for signs that Unicode calls no dot. */
export const addressAsItLooks = (text: string): string => asItLooks(text).replace(/[ꓸ꘎]/g, '.');

const UNSEEN = /(?![\t\n])[\p{Cc}\p{Zl}\p{Zp}\p{Default_Ignorable_Code_Point}]/gu;

/** Without what parts no address from another. */
export const signsInSight = (text: string): string => withoutHidden(text).replace(UNSEEN, '');

/** Whatever follows: "www.bank.com.login.html". */
const SURELY_SITE = /https?:\/|www\.|[\p{L}\d]\.com(?![a-z\d])/u;
const WORDS = /(\/?)([\p{L}\p{M}\p{N}_.-]+)(?=(\/?))/gu;
/** Chinese words follow without a gap: "bank.cn登录". Of "Мария", three letters look like "map". */
const ENDING = new RegExp(`^(?:[\\w-]+(?=${EAST_ASIAN})|.+)`);
const MAY_BEGIN_LINE = new RegExp(`-|${EAST_ASIAN}`);

/** Lines end behind "?", "-" and what isn't English: the rest would stand alone, as a link to "bank.com". `mayBeFile`: "setup.sh" is none. */
export function namesSite(text: string, mayBeFile = true): boolean {
  const seen = addressAsItLooks(text);
  return (
    SURELY_SITE.test(seen) ||
    // Endings like "рф" are known as they are written.
    [...`${seen} ${text.toLowerCase()}`.matchAll(WORDS)].some(([, before, word = '', behind]) => {
      const [last = '', ...name] = word.split('.').filter(Boolean).reverse();
      const [ending = ''] = ENDING.exec(last) ?? [];
      // No line begins at the folder in "github.com/a/discord.py/issues".
      const isFolder = before === '/' && !MAY_BEGIN_LINE.test(word);
      return name.length > 0 && isEndingOfSite(ending, !mayBeFile || (behind === '/' && !isFolder));
    })
  );
}
