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
const waitsForUser = (step: ToolRow) => isOnComputer(step) && outputFields(step).status === 'waiting_user';

/** A computer step waits for the user until the assistant has continued or the user has written. */
function withHandedBack(steps: Steps, mayStillWait: ToolRow | undefined): Steps {
  const isHandedBack = (step: ToolRow) => step !== mayStillWait && waitsForUser(step);
  return steps.some(isHandedBack)
    ? steps.map((step) => (isHandedBack(step) ? { ...step, handedBack: true } : step))
    : steps;
}
// Cached per list of steps, because every bit of streamed text asks for them.
const stepsOfLastReply = memoize((steps: Steps) => withHandedBack(steps, steps.findLast(isOnComputer)));
const stepsOfAnsweredReply = memoize((steps: Steps) => withHandedBack(steps, undefined));

const NO_GROUPS: readonly ToolRowGroup[] = [];

/** `isAnswered` means that the user has written since the reply. */
export function placedSteps({ tools, text }: ChatRow, live: boolean, isAnswered = false): PlacedSteps {
  const rows = (isAnswered ? stepsOfAnsweredReply : stepsOfLastReply)(getToolActivityRows(tools, live));
  const havePositions = rows.some((step) => typeof step.text_offset === 'number');
  return { rows, groups: havePositions ? groupToolsByOffset(rows, text ?? '') : NO_GROUPS };
}
