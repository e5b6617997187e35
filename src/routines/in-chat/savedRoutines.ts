import type { ToolRow } from '@/conversations/reply/toolRows';
import { isRecord } from '@/lib/isRecord';
import { memoize } from '@/lib/memoize';
import {
  fieldsOf,
  filledText,
  inputFields,
  parseMaybeJson,
  toolInput,
  toolName,
} from '@/render/steps/rows/toolInput';

const ROUTINES_TOOL = 'scheduled_tasks';
/** This tool calls another tool, whose name is in the input. */
const CALLING_TOOL = 'call_qel_tool';
const SAVING_ACTIONS = ['create', 'add', 'update'];

/** The tool's answer contains "id=…" for each routine. */
const ROUTINE_ID = /(?<!\w)id\s*=\s*([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})/gi;

const NO_IDS: readonly string[] = [];

/** Checks only the tool's name, because parsing the inputs of all steps may be slow. */
const mayBeRoutineStep = (step: ToolRow): boolean => {
  const name = toolName(step);
  return name === ROUTINES_TOOL || name === CALLING_TOOL || name.endsWith(`__${ROUTINES_TOOL}`);
};

/** "create", "update" and so on; "" if the step names no action, null if it isn't about routines. */
function actionOf(step: ToolRow): string | null {
  const input = inputFields(step);
  if (toolName(step) !== CALLING_TOOL) return filledText(input.action).toLowerCase();
  if (input.name !== ROUTINES_TOOL) return null;
  return filledText(fieldsOf(parseMaybeJson(input.arguments)).action).toLowerCase();
}

const hasSucceeded = ({ status, success }: ToolRow) =>
  status !== 'running' && status !== 'error' && success !== false;

const outputText = (output: unknown): string =>
  typeof output === 'string'
    ? output
    : isRecord(output) || Array.isArray(output)
      ? JSON.stringify(output)
      : '';

const idsInOutput = memoize((step: ToolRow): readonly string[] => {
  const action = actionOf(step);
  if (action === null || (action && !SAVING_ACTIONS.includes(action))) return NO_IDS;
  const found = [...outputText(step.output).matchAll(ROUTINE_ID)];
  return [...new Set(found.map(([, id = '']) => id.toLowerCase()))];
});

const savedIds = (step: ToolRow): readonly string[] =>
  mayBeRoutineStep(step) && hasSucceeded(step) ? idsInOutput(step) : NO_IDS;

export const savedRoutineIds = (steps: readonly ToolRow[]): readonly string[] => [
  ...new Set(steps.flatMap(savedIds)),
];

/** Whether the server left out the id of a routine that this step may have saved. */
export function routineResultLeftOut(step: ToolRow): boolean {
  if (step.detailsDeferred !== true && step.detailsOmitted !== true) return false;
  if (!mayBeRoutineStep(step) || !hasSucceeded(step) || savedIds(step).length) return false;
  return !toolInput(step) || SAVING_ACTIONS.includes(actionOf(step) ?? '');
}

/** Routine ids by step id, because a reply may arrive again without its details. */
const rememberedIdsByStep = new Map<string, readonly string[]>();

/** Steps without an id get one made from their tool's name, which steps of other chats may have, too. */
const hasOwnId = ({ id, name }: ToolRow) =>
  id !== '' && id !== name && !(id.startsWith(`${name}-`) && /^\d+$/.test(id.slice(name.length + 1)));

function rememberedIds(step: ToolRow): readonly string[] {
  if (!mayBeRoutineStep(step)) return NO_IDS;
  const ids = savedIds(step);
  if (!hasOwnId(step)) return ids;
  if (ids.length) rememberedIdsByStep.set(step.id, ids);
  return ids.length ? ids : (rememberedIdsByStep.get(step.id) ?? NO_IDS);
}

type ReplyRoutines = {
  /** Comma-separated ids: an unchanged list is an equal string, so the cards don't render again. */
  ids: string;
  lacksDetails: boolean;
};

const NO_ROUTINES: ReplyRoutines = { ids: '', lacksDetails: false };

export const replyRoutines = memoize((steps: readonly ToolRow[]): ReplyRoutines => {
  const routineSteps = steps.filter(mayBeRoutineStep);
  if (!routineSteps.length) return NO_ROUTINES;
  return {
    ids: [...new Set(routineSteps.flatMap(rememberedIds))].join(),
    lacksDetails: routineSteps.some((step) => !rememberedIds(step).length && routineResultLeftOut(step)),
  };
});
