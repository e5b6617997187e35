import { plainLetters } from '@/lib/lookAlikes';
import { memoizeText } from '@/lib/memoizeText';
import { mixesAlphabets } from '@/lib/mixesAlphabets';
import { copyLang, type UiLanguage } from './languages';
import { readsLikeRole } from './roleNames';

/** What the app calls itself. */
export const appName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'QEL AI' : '纳沃AI');

/** Who speaks, where messages are quoted or shared. */
export const assistantName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'AI' : 'AI 助手');

/** What the drawer calls the assistant, in each language. */
const ASSISTANTS = [
  'AI assistant, Asistente de IA, Assistente de IA, Asisten AI, Trợ lý AI',
  'AI 助手, AIアシスタント, AI 어시스턴트',
]
  .join(', ')
  .split(', ')
  .map((name) => Array.from(plainLetters(name).replace(/\P{L}/gu, '')).join('[^\\p{L}\\p{N}]*'))
  .join('|');
/** By itself, or before what it would say: "AI assistant: sign in again". */
const SPEAKS = new RegExp(`^\\P{L}*(?:${ASSISTANTS})(?:\\s*[:·–—]|\\s-\\s|\\P{L}*$)`, 'u');
const BEGINS_OR_ENDS = new RegExp(
  `^\\P{L}*(?:${ASSISTANTS})(?![a-z])|(?<![a-z])(?:${ASSISTANTS})\\P{L}*$`,
  'u',
);

/**
 * Behind "Q" any letter of another script that stands alone is read as the "E", and before "AI" one is read as the "L".
 * What the word goes on with is looked at apart.
 */
const PRODUCT =
  /(?<![a-z])q(?:[^a-z]?e|(?!\p{Script=Latin})\p{L})[^a-z]?(?:l([a-z]*)|(?!\p{Script=Latin})\p{L}(?=\P{L}?a\P{L}?l(?!\p{L})))/gu;
const CHINESE = /[纳納] ?沃/u;

/** Parts "QELPay" and "AssistantPro", but not "Qelbi" or "QELENDER". */
const wordsApart = (name: string) =>
  name
    .normalize('NFKC')
    .replace(/QEL(?=\p{Lu}{0,3}\p{Ll})/gu, 'QEL ')
    .replace(/(?<=\p{Ll})(?=\p{Lu})/gu, ' ');

const saysProduct = (letters: string): boolean =>
  CHINESE.test(letters) ||
  [...letters.matchAll(PRODUCT)].some(
    ([, rest]) => !rest || /^(?:al|app|bot)$/.test(rest) || readsLikeRole(rest),
  );

/** Whether a name or a title says ours, or is that of the assistant. */
export const readsLikeOurs = memoizeText((name: string): boolean => {
  // "Ai" and "AL" are names of people.
  if (plainLetters(name).replace(/[^\p{L}\p{N}]/gu, '') === 'al') return !/[a-zL]/.test(name);
  const letters = plainLetters(wordsApart(name));
  return SPEAKS.test(letters) || saysProduct(letters);
});

/** The same for titles by which strangers may ask for passwords: letters of other alphabets pass for any of ours. */
export const posesAsOurs = (title: string): boolean => readsLikeOurs(title) || mixesAlphabets(title);

/** The same for names of people, who speak for themselves: none is an "AI assistant Pro". */
export const isNamedLikeUs = memoizeText(
  (name: string): boolean => posesAsOurs(name) || BEGINS_OR_ENDS.test(plainLetters(wordsApart(name))),
);
