import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { splitAppReference } from '@/chat/requests/appReference';
import { memoizeRows, type RowChange, type Rows } from '@/chat/state/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isCallMessage } from '@/conversations/transcript/rowRules';
import { memoize } from '@/lib/memoize';
import { isComposedAskAnswer } from '@/render/cards/questions/askAnswers';
import { type AskQuestion, askItems, askQuestionOf, askRecordsOf } from '@/render/cards/questions/askRecords';
import { splitReplyMsg } from '@/render/markup/replyQuote';

export type WaitingAsk = {
  readonly ask: AskQuestion;
  readonly replyId: string;
  /** Set if the reply itself is waiting, and continues after the answer. */
  readonly live?: true;
};

type AskIndex = {
  /** Answers by the id of the reply that ended with the question. */
  readonly answers: ReadonlyMap<string, string>;
  /** Ids of messages that contain only an answer. They are hidden, because the question shows the answer. */
  readonly hiddenAnswers: ReadonlySet<string>;
  /** Answers that were sent as messages, by the id of the question. */
  readonly writtenAnswers: ReadonlyMap<string, string>;
  readonly waiting: WaitingAsk | null;
};

const answerText = memoize((row: ChatRow): string =>
  row.importedHistory ? (row.text ?? '') : splitAppReference(splitReplyMsg(row.text).body).body,
);

const isNotice = (row: ChatRow) => Boolean(row.metadata?.notice);

const hasOnlyText = (row: ChatRow) =>
  !row.importedHistory &&
  !row.steerWaiting &&
  !row.attachments?.length &&
  !row.mentions?.length &&
  !row.mention_bots?.length &&
  !row.metadata?.mention_bots?.length &&
  !row.skill;

/** Questions are in a reply's steps, so a change of its text doesn't matter. */
const hasSameAsks = ({ before, after }: RowChange) =>
  after.role === 'assistant' &&
  before.id === after.id &&
  before.tools === after.tools &&
  before.persisted === after.persisted &&
  before.errored === after.errored &&
  isNotice(before) === isNotice(after);

/** Finds the assistant's questions in a transcript, and the messages that answer them. */
export const askIndex = memoizeRows(indexAsks, (index, change) => (hasSameAsks(change) ? index : null));

function indexAsks(rows: Rows): AskIndex {
  const answers = new Map<string, string>();
  const hiddenAnswers = new Set<string>();
  const writtenAnswers = new Map<string, string>();
  let waiting: WaitingAsk | null = null;
  let lastReply: ChatRow | undefined;
  let nextUserRow: ChatRow | undefined;

  const messages = rows.filter((row) => !isNotice(row));
  // From the end, so that the answer is known when its question is reached.
  for (const [index, row] of [...messages.entries()].reverse()) {
    if (row.role === 'user') {
      nextUserRow = row;
      continue;
    }
    if (!isCallMessage(row)) lastReply ??= row;
    if (!row.tools?.length) continue;

    const ask = askQuestionOf(row.tools);
    if (row === lastReply)
      waiting = liveAskOf(row) ?? (ask && !nextUserRow ? { ask, replyId: row.id } : null);
    if (!nextUserRow) continue;
    const answer = answerText(nextUserRow);
    const written = askRecordsOf(row.tools, 'settled').filter((record) => record.written);
    for (const record of written) writtenAnswers.set(record.ask.id, answer);
    if (ask) answers.set(row.id, answer);
    // The server adds the answer to the question after a delay. The message with the answer is hidden in the
    // meantime, too.
    const answeredAsk = ask ?? written.at(-1)?.ask;
    const isOnlyAnswer = messages[index + 1] === nextUserRow && hasOnlyText(nextUserRow);
    if (answeredAsk && isOnlyAnswer && isComposedAskAnswer(askItems(answeredAsk), answer))
      hiddenAnswers.add(nextUserRow.id);
  }
  return { answers, hiddenAnswers, writtenAnswers, waiting };
}

/**
 * Whether an answer hasn't reached the server yet. If the user takes that message back, the question is open
 * again.
 */
export const isAnswerUnsent = (
  ask: AskQuestion,
  typedAnswer: string | null,
  messages: readonly OutboxRow[],
) =>
  messages.some(
    ({ status, text }) =>
      status !== 'editing' && (text === typedAnswer || isComposedAskAnswer(askItems(ask), text)),
  );

function liveAskOf({ id, tools, persisted, errored }: ChatRow): WaitingAsk | null {
  const record = persisted || errored ? null : askRecordsOf(tools, 'all').findLast(({ live }) => live);
  return record ? { ask: record.ask, replyId: id, live: true } : null;
}
