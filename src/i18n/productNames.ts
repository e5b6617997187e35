import { asItLooks } from '@/lib/lookAlikes';
import { memoizeText } from '@/lib/memoizeText';
import { copyLang, type UiLanguage } from './languages';
import { t } from './translation';

/** What the app calls itself. */
export const appName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'QEL AI' : '纳沃AI');

/** Who speaks, where messages are quoted or shared. */
export const assistantName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'AI' : 'AI 助手');

/** Without accents; "I" and "l" are the same stroke in most fonts. */
export const plainLetters = memoizeText((name) =>
  asItLooks(name).normalize('NFKD').replace(/\p{M}/gu, '').replace(/[i1|]/g, 'l'),
);

const lettersOf = (name: string) => plainLetters(name).replace(/[^\p{L}\p{N}]/gu, '');

/** Behind "Q" any letter of another script that stands alone is read as the "E". */
const PRODUCT =
  /(?<![a-z])q(?:[^a-z]?e|(?!\p{Script=Latin})\p{L})[^a-z]?l(?:al|app|support|help|team|bot)?(?![a-z])|[纳納] ?沃/u;

/** Whether a name says ours, or is that of the assistant. */
export function readsLikeOurs(name: string): boolean {
  const letters = lettersOf(name);
  // "Ai" and "AL" are names of people.
  const isAi = letters === 'al' && !/[a-zL]/.test(name);
  const assistants = [t('drawer.assistant'), 'AI assistant', assistantName('zh-CN')];
  return isAi || assistants.some((one) => lettersOf(one) === letters) || PRODUCT.test(plainLetters(name));
}
