import type { ToolRow } from '@/conversations/reply/toolRows';
import type { Fields } from '@/lib/isRecord';
import { isRecord } from '@/lib/isRecord';
import { memoize } from '@/lib/memoize';
import { instructionText, list, record } from '@/lib/readers';
import { isLeftOut } from '../../steps/rows/toolInput';
import { isStepOf, payloadOf } from '../toolPayload';

export const MAX_ASK_QUESTIONS = 4;

const ASK_TOOL = 'ask_user_question';

export type AskItem = {
  readonly question: string;
  readonly options: readonly string[];
  readonly multiple: boolean;
};

/** The question of one tool step. If the step asks several, `questions` holds all of them. */
export type AskQuestion = AskItem & { readonly id: string; readonly questions?: readonly AskItem[] };

export type AskRecord = ToolRow & {
  readonly ask: AskQuestion;
  readonly answer: string | null;
  /** The answer was sent as a separate message. */
  readonly written?: true;
  /** The running reply waits for the answer. */
  readonly live?: true;
};

/**
 * A picked option is sent as the user's own words, so hidden characters are made visible. `question` may be
 * blank if the payload holds several questions.
 */
const askWords = record({ question: instructionText, options: list(instructionText) });

function readItem(value: Fields): AskItem | null {
  const words = askWords(value);
  const options = words?.options.filter(Boolean) ?? [];
  return words && options.length > 1
    ? { question: words.question, options, multiple: value.multiple === true }
    : null;
}

export function askItemOf(value: unknown): AskItem | null {
  const item = isRecord(value) ? readItem(value) : null;
  return item?.question ? item : null;
}

/** Undefined unless there are several questions; a single one is in the payload itself. */
export function askQuestionsOf({ questions }: Fields): AskItem[] | undefined {
  if (!Array.isArray(questions)) return undefined;
  const items = new Map<string, AskItem>();
  for (const entry of questions) {
    const item = askItemOf(entry);
    const question = item?.question.trim() ?? '';
    if (item && !items.has(question)) items.set(question, item);
    if (items.size === MAX_ASK_QUESTIONS) break;
  }
  return items.size > 1 ? [...items.values()] : undefined;
}

function readAsk(payload: Fields | null, id: string): AskQuestion | null {
  const item = payload && readItem(payload);
  if (!item) return null;
  const questions = askQuestionsOf(payload);
  return { id, ...item, ...(questions && { questions }) };
}

export const askItems = (ask: AskQuestion): readonly AskItem[] =>
  ask.questions && ask.questions.length > 1 ? ask.questions : [ask];

const isWaitingForAnswer = ({ status, output }: ToolRow) => status === 'running' && (output ?? '') === '';

/** The question that still waits for an answer after the reply has ended. */
export function askQuestionOf(steps: readonly ToolRow[] | null | undefined): AskQuestion | null {
  for (const step of [...(steps ?? [])].reverse()) {
    if (!isStepOf(step, ASK_TOOL)) continue;
    const output = payloadOf(step.output);
    if (output?.status === 'answered' || isWaitingForAnswer(step) || isLeftOut(step, 'output')) return null;
    const ask = output?.status === 'shown' ? readAsk(output, step.id) : null;
    if (ask) return ask;
  }
  return null;
}

function recordOf(step: ToolRow): AskRecord | null {
  if (!isStepOf(step, ASK_TOOL)) return null;
  if (isWaitingForAnswer(step)) {
    const ask = readAsk(payloadOf(step.input), step.id);
    return ask && { ...step, ask, answer: null, live: true };
  }
  const output = payloadOf(step.output);
  if (output?.status !== 'answered') return null;
  const ask = readAsk(output, step.id) ?? readAsk(payloadOf(step.input), step.id);
  if (!ask) return null;
  const answer = typeof output.answer === 'string' ? output.answer : '';
  return { ...step, ask, answer, ...(output.by === 'message' && { written: true }) };
}

const NONE: readonly AskRecord[] = [];
const orNone = (records: readonly AskRecord[]) => (records.length ? records : NONE);

const findRecords = memoize((steps: readonly ToolRow[]) => {
  const all = steps.map(recordOf).filter((record) => record !== null);
  return { all: orNone(all), settled: orNone(all.filter((record) => !record.live)) };
});

/** "settled" leaves out questions that still wait for their answer. */
export function askRecordsOf(
  steps: readonly ToolRow[] | null | undefined,
  which: 'all' | 'settled',
): readonly AskRecord[] {
  if (!steps?.length) return NONE;
  return findRecords(steps)[which];
}
