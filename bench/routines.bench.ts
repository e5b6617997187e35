/*
 * Times two pieces of work in this process, without a browser: reading 300 replies with and
 * without the search for routines, and writing a routine's status line against formatting one
 * date. Both are ratios of the fastest rounds, so the speed of the machine largely cancels out.
 */
import type { Bench } from '../scripts/bench';
import { placedSteps } from '../src/chat/transcript/placedSteps';
import type { ChatRow } from '../src/conversations/transcript/chatRow';
import { type DateFields, dateFormatter } from '../src/i18n/dateFormatters';
import { t } from '../src/i18n/translation';
import { lacksDetails } from '../src/render/steps/labels/stepGroupSummary';
import { nestToolRows } from '../src/render/steps/rows/toolRowGroups';
import { replyRoutines } from '../src/routines/in-chat/savedRoutines';
import type { Routine } from '../src/routines/routineRecords';
import { routineCardLine } from '../src/routines/texts/statusLines';

const REPLIES = 300;
const STEPS = 20;
const ROUNDS = 40;
const LINES = 2000;

/** Makes new records each time: what was derived from a step is cached by its record. */
const replies = (): ChatRow[] =>
  Array.from({ length: REPLIES }, (_, reply) => ({
    id: `reply ${reply}`,
    role: 'assistant',
    text: 'The boat went on. '.repeat(20),
    tools: Array.from({ length: STEPS }, (_, step) => ({
      id: `call ${reply} ${step}`,
      name: 'read_file',
      status: 'completed',
      input: JSON.stringify({ file_path: `/srv/${step}.csv`, action: 'create' }),
      output: 'a row of numbers '.repeat(50),
      text_offset: step * 10,
    })),
  }));

function readingMs(withRoutines: boolean): number {
  // Built before the clock starts, so that making 6,000 steps doesn't count as reading them.
  const rows = replies();
  const started = performance.now();
  for (const row of rows) {
    for (const { tools } of placedSteps(row, false).groups) lacksDetails(nestToolRows(tools).top);
    // The one difference between the two kinds of run, so the ratio shows what this search adds.
    if (withRoutines) replyRoutines(row.tools ?? []);
  }
  return performance.now() - started;
}

function routinesInReplies(): number {
  let [without, including] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  // Both kinds take turns, so that a slow stretch of the machine doesn't fall on one of them
  // alone.
  for (let round = 0; round < ROUNDS; round += 1) {
    without = Math.min(without, readingMs(false));
    including = Math.min(including, readingMs(true));
  }
  return including / without;
}

const FIELDS: DateFields = { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' };
/**
 * The next run lies one hour after this module loads, so it is still ahead while the bench runs.
 */
const ROUTINE: Routine = {
  id: '1',
  status: 'active',
  timezone: 'America/New_York',
  schedule: { every: 'hour', interval: 2 },
  next_run_at: new Date(Date.now() + 3_600_000).toISOString(),
};

function quickestMs(work: () => unknown): number {
  const times = Array.from({ length: ROUNDS }, () => {
    const started = performance.now();
    // One line is too quick for the clock, so 2,000 are timed together. The number is the same on
    // both sides and drops out of the ratio.
    for (let line = 0; line < LINES; line += 1) work();
    return performance.now() - started;
  });
  return Math.min(...times);
}

function statusLine(): number {
  // Made once and outside the timed work: the divisor is to hold the formatting of a date, not the
  // making of a formatter.
  const formatter = dateFormatter('en', FIELDS, 'America/New_York');
  const now = new Date();
  return quickestMs(() => routineCardLine(ROUTINE, t, 'en')) / quickestMs(() => formatter?.format(now));
}

const benches: Bench[] = [
  { name: 'replies looked through for routines, against without', limit: 1.1, run: routinesInReplies },
  { name: 'the status line of a routine, against one date written', limit: 25, run: statusLine },
];

export default benches;
