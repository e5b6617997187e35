/*
 * Checks that the steps of a long reply keep their group objects while text is added after them,
 * and that placing them takes no longer near the end of the text than near its start. Both benches
 * cut ever longer beginnings from one fixed text.
 */
import type { Bench } from '../scripts/bench';
import type { ToolRow } from '../src/conversations/reply/toolRows';
import { groupToolsByOffset } from '../src/render/steps/rows/toolRowGroups';
import { getToolActivityRows } from '../src/render/steps/rows/toolRows';

const STEPS = 200;
const LENGTH = 60_000;
const START = 6000;
const PIECE = 12;

/**
 * The sentence has 51 characters, so 1,500 repeats make 76,500, enough to cut 60,000 from.
 */
const TEXT = 'The boat went on. <qelmap>{"at":"Lisbon"}</qelmap> '.repeat(LENGTH / 40).slice(0, LENGTH);

/** All steps lie within the text that exists at the start. */
const steps = (): ToolRow[] =>
  Array.from({ length: STEPS }, (_, index) => ({
    id: `step ${index}`,
    name: 'read_file',
    status: index === STEPS - 1 ? 'running' : 'completed',
    input: { file_path: `/srv/${index}.csv` },
    text_offset: (index * START) / STEPS,
  }));

const groupsAt = (tools: readonly ToolRow[], length: number) =>
  groupToolsByOffset(getToolActivityRows(tools), TEXT.slice(0, length));

/** Counts steps that became new objects: the others aren't drawn again. */
function stepsDrawnAnew(): number {
  const tools = steps();
  let drawn = 0;
  let before = groupsAt(tools, START);
  for (let length = START + PIECE; length <= LENGTH; length += PIECE) {
    const groups = groupsAt(tools, length);
    // Compares objects by place. The tools stay the same, so a new object is due to the longer
    // text alone.
    drawn += groups.filter((group, index) => group !== before[index]).length;
    before = groups;
  }
  return drawn;
}

function groupingFrom(length: number): number {
  const tools = steps();
  // Done before the clock starts, so that only the 500 further pieces are timed.
  groupsAt(tools, length);
  const startedAt = performance.now();
  for (let at = length + PIECE; at <= length + START; at += PIECE) groupsAt(tools, at);
  return performance.now() - startedAt;
}

function atTheEnd(): number {
  const quickest = (length: number) => Math.min(...Array.from({ length: 30 }, () => groupingFrom(length)));
  return quickest(LENGTH - START) / quickest(START);
}

const benches: Bench[] = [
  { name: 'steps drawn anew while a reply with 200 of them is written on', limit: 0, run: stepsDrawnAnew },
  { name: 'placing steps at the end of a long reply, against its start', limit: 1.5, run: atTheEnd },
];

export default benches;
