import type { AskItem } from './askRecords';

/** The user's choices as plain text, as they are sent to the assistant and saved in the message. */
export type AskAnswer = string;

const JOINERS = ['、', ', '] as const;
const SKIP_WORDS = ['跳过', '跳過', 'Skipped'];
/** All subsets of the options are compared: 1,023 for ten options. */
const MOST_OPTIONS_TO_COMBINE = 10;

export const askJoiner = (chinese: boolean) => (chinese ? '、' : ', ');
export const askSkipWord = (chinese: boolean) => (chinese ? '跳过' : 'Skipped');
export const isAskSkip = (text: string) => SKIP_WORDS.includes(text.trim());

export function composeAskAnswer(
  items: readonly AskItem[],
  answers: readonly (readonly string[])[],
  chinese: boolean,
): AskAnswer {
  const answerOf = (index: number) =>
    (answers[index] ?? [])
      .map((answer) => answer.trim())
      .filter(Boolean)
      .join(askJoiner(chinese)) || askSkipWord(chinese);
  if (items.length < 2) return answerOf(0);
  return items.map((item, index) => questionLine(item) + answerOf(index)).join('\n\n');
}

const questionLine = (item: AskItem) => `${item.question.trim()}\n`;
const normalised = (text: string | null | undefined) => (text ?? '').replace(/\r\n?/g, '\n').trim();

/** The answer to each question; null where the text has none. */
export function parseAskAnswers(
  items: readonly AskItem[],
  answer: string | null | undefined,
): (string | null)[] {
  const text = normalised(answer);
  if (items.length < 2) return [text || null];
  const starts = items.map((item) => {
    if (text.startsWith(questionLine(item))) return 0;
    const separatorIndex = text.indexOf(`\n\n${questionLine(item)}`);
    return separatorIndex < 0 ? -1 : separatorIndex + 2;
  });
  return items.map((item, index) => {
    const start = starts[index] ?? -1;
    if (start < 0) return null;
    const end = Math.min(text.length, ...starts.filter((other) => other > start));
    return text.slice(start + questionLine(item).length, end).trim() || null;
  });
}

/** Whether the form composed the message; false if the user typed the text. */
export function isComposedAskAnswer(items: readonly AskItem[], answer: string | null | undefined): boolean {
  const text = normalised(answer);
  const [item] = items;
  if (!text || !item) return false;
  return items.length === 1 ? isChoiceOf(item, text) : answersInOrder(items, text);
}

function isChoiceOf({ options, multiple }: AskItem, text: string): boolean {
  const choices = options.map((option) => option.trim());
  if (isAskSkip(text) || choices.includes(text)) return true;
  if (!multiple) return false;
  const allChoices = (parts: string[]) =>
    parts.length > 1 && parts.every((part) => choices.includes(part.trim()));
  return JOINERS.some((joiner) => allChoices(text.split(joiner))) || isCombination(choices, text);
}

/** An option may contain a comma itself, so splitting the text at commas isn't enough. */
function isCombination(choices: readonly string[], text: string): boolean {
  if (choices.length > MOST_OPTIONS_TO_COMBINE) return false;
  for (let picks = 1; picks < 2 ** choices.length; picks += 1) {
    const picked = choices.filter((_, index) => picks & (1 << index));
    if (picked.length > 1 && JOINERS.some((joiner) => picked.join(joiner) === text)) return true;
  }
  return false;
}

/** Whether the text has all questions in their order, each with an answer below it. */
function answersInOrder(items: readonly AskItem[], text: string): boolean {
  let remaining = `\n\n${text}`;
  for (const [index, item] of items.entries()) {
    const separator = `\n\n${questionLine(item)}`;
    const separatorIndex = remaining.indexOf(separator);
    if (separatorIndex < 0) return false;
    const previousAnswer = remaining.slice(0, separatorIndex).trim();
    if (index === 0 ? separatorIndex > 0 : !previousAnswer) return false;
    remaining = remaining.slice(separatorIndex + separator.length);
  }
  return remaining.trim() !== '';
}
