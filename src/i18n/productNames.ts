import { lookOf, plainLetters, STROKES } from '@/lib/lookAlikes';
import { memoizeText } from '@/lib/memoizeText';
import { mixesAlphabets } from '@/lib/mixesAlphabets';
import { copyLang, type UiLanguage } from './languages';
import { isRoleAccount } from './roleNames';

/** What the app calls itself. */
export const appName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'QEL AI' : '纳沃AI');

/** Who speaks, where messages are quoted or shared. */
export const assistantName = (language: UiLanguage) => (copyLang(language) === 'en' ? 'AI' : 'AI 助手');

/** With a mark below, an "O" passes for a "Q". */
const LIKE_Q = /o(?=[\u0323-\u0333])/gi;

const withoutMarks = (name: string): string =>
  name
    .normalize('NFKD')
    .replace(LIKE_Q, (letter) => (letter === 'O' ? 'Q' : 'q'))
    .replace(/\p{M}+/gu, '')
    .normalize('NFC');

/** A name in its letters as they look: capitals stay capitals, and one blank stands for all signs between them. */
const lettersSeen = (name: string): string =>
  Array.from(withoutMarks(name), (letter) => {
    const look = STROKES.includes(letter) ? 'l' : lookOf(letter);
    return letter === letter.toUpperCase() ? look.toUpperCase() : look;
  })
    .join('')
    .replace(/[^\p{L}\p{N}]+/gu, ' ');

const PRODUCT = [
  // Any letter but a plain one passes for the "E" or the "L". In small letters, "Qelbi" is a name of people.
  /(?<!\p{Lu})Q(?:EL|[^A-Za-z ]L|E[^A-Za-z\d ](?!\p{L}))/u,
  // With gaps, each letter stands alone: "Q.E. Lawson", "Q. El Amrani" and "QE II" are others.
  /(?<![A-Za-z])[Qq](?:[Ee][LlI](?![a-zI])| ?[Ee] [LlI](?!\p{Script=Latin}))/u,
  // Before "AI", an "O" passes for the "Q", too. "OEL" alone is a word.
  /(?<![A-Za-z\d])(?:0EL(?![a-z])|[QO0] ?E ?[LlI] ?A ?[ILl](?![A-Za-z]))/,
  /qel(?:ai| a ?i(?!\p{L}))/iu,
  /[纳納] ?沃/,
];
/** User names have no capitals. */
const PART_OF_PRODUCT = /(?<![a-z])qel([a-z]+)/i;

const saysProduct = (letters: string): boolean => {
  const part = PART_OF_PRODUCT.exec(letters)?.[1] ?? '';
  return PRODUCT.some((ours) => ours.test(letters)) || /^(?:app|bot)$/.test(part) || isRoleAccount(part);
};

/** The word for it in each language of the app. */
const ASSISTANT = new RegExp(
  'asistente de, assistente de, asistente, assistente, assistant, asisten, trợ lý, 助手, 助理, アシスタント, 어시스턴트'
    .split(', ')
    .map((word) =>
      Array.from(lettersSeen(word).replaceAll(' ', ''), (letter) =>
        /[il]/.test(letter) ? '[il]' : letter,
      ).join(' ?'),
    )
    .join('|'),
  'giu',
);
const AI = /(?<![A-Z])(?:A ?[IL]|I ?A)(?![a-z])|(?<![A-Za-z])(?:[Aa] ?[il]|[Ii] ?a)(?![a-z])/;

/** What else a name says than "AI" and "assistant", between which strokes may stand; null where it lacks one of them. */
function besideAssistant(name: string): string | null {
  const letters = lettersSeen(name);
  const others = letters.replace(ASSISTANT, ' ');
  return others !== letters && AI.test(others) ? others.replace(AI, '').replace(/[L ]+/g, '') : null;
}

/** Of "AI assistant: sign in again", who says it. */
const speaker = (text: string): string =>
  text
    .normalize('NFKC')
    .replace(/^\P{L}+/u, '')
    .split(/[:·–—]|\s-\s/, 1)[0] ?? '';

/** Whether a name or a title says ours, or is that of the assistant. */
export const readsLikeOurs = memoizeText((name: string): boolean => {
  // "Ai" and "AL" are names of people.
  if (plainLetters(name).replace(/[^\p{L}\p{N}]/gu, '') === 'al') return !/[a-zL]/.test(name);
  return saysProduct(lettersSeen(name)) || [name, speaker(name)].some((one) => besideAssistant(one) === '');
});

/** The same for names of people, who speak for themselves: none is an "AI assistant Pro". */
export const isNamedLikeUs = memoizeText(
  (name: string): boolean => readsLikeOurs(name) || besideAssistant(name) !== null || mixesAlphabets(name),
);
