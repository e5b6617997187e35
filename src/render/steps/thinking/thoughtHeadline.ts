import { chineseHeadline, shortChineseHeadline } from './chineseHeadline';
import { englishHeadline, shortEnglishHeadline, withoutFillers } from './englishHeadline';
import { plainLine, sentenceEnd, withoutEndPunctuation, wordsOf } from './sentences';

const MAX_CACHED = 1000;
const headlines = new Map<string, string>();

const IDEOGRAPHS = /[\u3400-\u9fff]/g;
const FIRST_PERSON = /^(?:(?:i|we)['’\s]|let(?:['’]s|\s+(?:me|us)\b))/i;

export const ideographsIn = (text: string): number => text.match(IDEOGRAPHS)?.length ?? 0;

/** Turns "Okay. Let me look at the failing test." into "Looking at the failing test". */
export function thoughtHeadline(paragraph: string): string {
  const before = headlines.get(paragraph);
  if (before !== undefined) return before;
  const headline = headlineOf(firstSentence(paragraph));
  if (headlines.size > MAX_CACHED) headlines.clear();
  headlines.set(paragraph, headline);
  return headline;
}

/** Skips a first sentence of one or two words, like "Okay." */
function firstSentence(paragraph: string): string {
  const end = sentenceEnd(paragraph, 0);
  const first = plainLine(end < 0 ? paragraph : paragraph.slice(0, end));
  if (end <= 0 || ideographsIn(first) || wordsOf(first).length >= 3) return first;
  const next = sentenceEnd(paragraph, paragraph[end] === '\n' ? end + 1 : end);
  return plainLine(paragraph.slice(end, next < 0 ? undefined : next)) || first;
}

function isChinese(sentence: string): boolean {
  const letters = sentence.match(/[a-z]/gi)?.length ?? 0;
  return 2 * ideographsIn(sentence) >= letters && !FIRST_PERSON.test(withoutFillers(sentence));
}

function headlineOf(sentence: string): string {
  const chinese = isChinese(sentence);
  const headline =
    withoutEndPunctuation(chinese ? chineseHeadline(sentence) : englishHeadline(sentence)) ||
    withoutEndPunctuation(sentence);
  return chinese ? shortChineseHeadline(headline) : shortEnglishHeadline(headline);
}
