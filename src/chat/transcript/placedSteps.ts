import type { ToolRow } from '@/conversations/reply/toolRows';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { memoize } from '@/lib/memoize';
import { outputFields, toolName } from '@/render/steps/rows/toolInput';
import { groupToolsByOffset, type ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import { getToolActivityRows } from '@/render/steps/rows/toolRows';

export type PlacedSteps = {
  rows: readonly ToolRow[];
  /** Steps grouped by their position in the text. If empty, all steps are shown above the text. */
  groups: readonly ToolRowGroup[];
};

type Steps = readonly ToolRow[];

const isOnComputer = (step: ToolRow) => ['browser', 'computer_use'].includes(toolName(step));
const waitsForHands = (step: ToolRow) => isOnComputer(step) && outputFields(step).status === 'waiting_user';

/** A computer step waits for the user until the assistant has continued or the user has written. */
function withHandedBack(steps: Steps, last: ToolRow | undefined): Steps {
  const isOver = (step: ToolRow) => step !== last && waitsForHands(step);
  return steps.some(isOver)
    ? steps.map((step) => (isOver(step) ? { ...step, handedBack: true } : step))
    : steps;
}
const atEnd = memoize((steps: Steps) => withHandedBack(steps, steps.findLast(isOnComputer)));
const answered = memoize((steps: Steps) => withHandedBack(steps, undefined));

const NO_PLACES: readonly ToolRowGroup[] = [];

/** `isAnswered` means that the user has written since the reply. */
export function placedSteps({ tools, text }: ChatRow, live: boolean, isAnswered = false): PlacedSteps {
  const rows = (isAnswered ? answered : atEnd)(getToolActivityRows(tools, live));
  const havePlaces = rows.some((step) => typeof step.text_offset === 'number');
  return { rows, groups: havePlaces ? groupToolsByOffset(rows, text ?? '') : NO_PLACES };
}
