/*
 * Times two merges of message lists in this process: the newest page into a long history, and live
 * rows over their saved ones. Each bench compares a large input with four times a quarter of it,
 * so work that grows evenly with the input comes out near 1.
 */
import type { Bench } from '../scripts/bench';
import { type HistoryMessage, mergeNewestMessagePage } from '../src/cache/messages/historyPages';
import type { ChatRow } from '../src/conversations/transcript/chatRow';
import { mergeTranscriptOverlay } from '../src/conversations/transcript/transcriptMerge';

const HELD = 5000;
const ROUNDS = 15;
const START = 1_700_000_000;

function fastestMs(run: () => void): number {
  let fastest = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round += 1) {
    const started = performance.now();
    run();
    fastest = Math.min(fastest, performance.now() - started);
  }
  return fastest;
}

const message = (index: number): HistoryMessage => ({
  id: `m${index}`,
  is_user: index % 2 === 0,
  content: [{ type: 'text', text: 'word '.repeat(100) }],
  timestamp: START + index * 10,
  additional_kwargs: { turn_duration: 5, plan: [{ text: 'One', status: 'completed' }] },
});
const history = Array.from({ length: HELD }, (_, index) => message(index));

function unchangedPageMs(size: number): number {
  // Equal in content to the end of the history but made of new objects: a size of 100 gives
  // messages 4,900 to 4,999.
  const page = Array.from({ length: size }, (_, index) => message(HELD - size + index));
  return fastestMs(() => {
    for (let repeat = 0; repeat < 100; repeat += 1) {
      // The merge must hand back the very same list when nothing is new; an equal copy is enough
      // to fail.
      if (mergeNewestMessagePage(history, page, true) !== history)
        throw new Error('An unchanged list was replaced');
    }
  });
}

const rows = (count: number, persisted: boolean): ChatRow[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `m${index}`,
    role: index % 2 ? 'assistant' : 'user',
    text: 'word '.repeat(100),
    at: START + index * 10,
    persisted,
  }));

/**
 * With an `idOf` of their own, live rows share text, role and time with the saved ones, but no id.
 */
function overlayMs(count: number, idOf = (row: ChatRow) => row.id): number {
  const saved = rows(count, true);
  const live = rows(count, false).map((row) => ({ ...row, id: idOf(row) }));
  return fastestMs(() => mergeTranscriptOverlay(saved, live));
}

const benches: Bench[] = [
  {
    name: 'an unchanged page of 100 into 5,000 messages, against four of 25',
    limit: 1.5,
    run: () => unchangedPageMs(100) / (4 * unchangedPageMs(25)),
  },
  {
    name: '4,000 live rows over their saved ones, against four times 1,000',
    limit: 2,
    // Work growing with the square of the rows would take 16 times as long, which gives 4 here,
    // above the limit.
    run: () => overlayMs(4000) / (4 * overlayMs(1000)),
  },
  {
    name: 'the same under ids of their own',
    limit: 2,
    run() {
      const idOf = ({ id }: ChatRow) => `live-${id}`;
      return overlayMs(4000, idOf) / (4 * overlayMs(1000, idOf));
    },
  },
];

export default benches;
