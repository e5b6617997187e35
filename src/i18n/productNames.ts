import { asItLooks } from '@/lib/lookAlikes';
import { memoizeText } from '@/lib/memoizeText';
import { copyLang, type UiLanguage } from './languages';

/** What the app calls itself. */
export const appName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'QEL AI' : '纳沃AI');

/** Who speaks, where messages are quoted or shared. */
export const assistantName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'AI' : 'AI 助手');

/** Without accents, signs and gaps; "I", "l" and "1" are one letter, and some digits stand for others. */
const bareLetters = (name: string) =>
  asItLooks(name)
    .normalize('NFKD')
    .replace(/[i1|!]/g, 'l')
    .replace(/[3€ξǝ∃]/g, 'e')
    .replaceAll('£', 'l')
    .replaceAll('4', 'a')
    .replace(/[łĺļľŀⱡ]/gu, 'l')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .normalize('NFC');

const WORDS = /[^\p{L}\p{M}\p{N}|!€£]+/u;
/** Also in Chinese signs that differ by a stroke; before "AI", one of the two may be any. */
const CHINESE = /[纳納衲钠鈉呐吶][沃汱泛渥泆沷]|(?:[纳納]\p{Script=Han}|\p{Script=Han}沃)al(?![a-z])/u;
/** In the languages of the app. */
const ASSISTANT = /as+lst[ae]n(?:te?)?|助[手理]|アシスタント|어시스턴트|troly/;
const ONLY_OURS = /^(?:the|your|my|人工|智能|智慧)*$/;

/** Somebody's assistant may call themself so: with a name of their own, and without "AI". */
function isAssistant(letters: string, words: readonly string[]): boolean {
  if (!ASSISTANT.test(letters)) return false;
  const isAi = (word: string) => /^(?:al|la)$/.test(word.replace(ASSISTANT, '').replace(/[^a-z]/g, ''));
  return words.some(isAi) || ONLY_OURS.test(letters.replace(ASSISTANT, ''));
}

/** However it is spelled out, but not within other words: "Aqel Ali" is a name of people. */
const OURS = /qelal|(?:^| )(?:q ?e ?l ?a ?l|qel(?![a-z]))|^ ?q ?e ?l(?! ?[a-z])/;

/** With one letter in a foreign sign, whatever that looks like, or with a "Q" that has lost its tail. */
const NEARLY_OURS = /(?:^| )(?:(?:[^a-z ]|o)el|q[^a-z ]l|qe[^a-z ]) ?al(?![a-z])/;

const withoutSigns = (name: string) => name.replace(/[^\p{L}\p{N}]/gu, '');

/** "Ai" is a name of people, unless its letters only look like that. */
function readsLikeAi(name: string): boolean {
  const letters = withoutSigns(name.normalize('NFKC'));
  const looks = withoutSigns(asItLooks(name));
  return letters === 'AI' || (letters.toLowerCase() !== looks && /^a[il]$/.test(looks));
}

/** Whether people would take somebody of this name for us or for the assistant. */
export const readsLikeOurs = memoizeText((name) => {
  const letters = bareLetters(name);
  const words = asItLooks(name).split(WORDS).map(bareLetters);
  const spaced = words.join(' ');
  return (
    OURS.test(spaced) ||
    NEARLY_OURS.test(spaced) ||
    CHINESE.test(letters) ||
    isAssistant(letters, words) ||
    readsLikeAi(name)
  );
});
