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

const TOOL = 'scheduled_tasks';
/** This tool calls another tool, whose name is in the input. */
const CALLER = 'call_qel_tool';
const SAVING_ACTIONS = ['create', 'add', 'update'];

const ROUTINE_ID = /(?<!\w)id\s*=\s*([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})/gi;

const NONE: readonly string[] = [];

/** Checks only the tool's name, because parsing the inputs of all steps may be slow. */
const mayBeRoutineStep = (step: ToolRow): boolean => {
  const name = toolName(step);
  return name === TOOL || name === CALLER || name.endsWith(`__${TOOL}`);
};

/** Returns "" if the step names no action, and null if the step isn't about routines. */
function actionOf(step: ToolRow): string | null {
  const input = inputFields(step);
  if (toolName(step) !== CALLER) return filledText(input.action).toLowerCase();
  if (input.name !== TOOL) return null;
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

const idsIn = memoize((step: ToolRow): readonly string[] => {
  const action = actionOf(step);
  if (action === null || (action && !SAVING_ACTIONS.includes(action))) return NONE;
  const found = [...outputText(step.output).matchAll(ROUTINE_ID)];
  return [...new Set(found.map(([, id = '']) => id.toLowerCase()))];
});

const savedIds = (step: ToolRow): readonly string[] =>
  mayBeRoutineStep(step) && hasSucceeded(step) ? idsIn(step) : NONE;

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
const seen = new Map<string, readonly string[]>();

/** Steps without an id get one made from their tool's name, which steps of other chats may have, too. */
const hasOwnId = ({ id, name }: ToolRow) =>
  id !== '' && id !== name && !(id.startsWith(`${name}-`) && /^\d+$/.test(id.slice(name.length + 1)));

function rememberedIds(step: ToolRow): readonly string[] {
  if (!mayBeRoutineStep(step)) return NONE;
  const ids = savedIds(step);
  if (!hasOwnId(step)) return ids;
  if (ids.length) seen.set(step.id, ids);
  return ids.length ? ids : (seen.get(step.id) ?? NONE);
}

type ReplyRoutines = {
  /** Comma-separated ids: an unchanged list is an equal string, so the cards don't render again. */
  ids: string;
  lacksDetails: boolean;
};

const NO_ROUTINES: ReplyRoutines = { ids: '', lacksDetails: false };

export const replyRoutines = memoize((steps: readonly ToolRow[]): ReplyRoutines => {
  const own = steps.filter(mayBeRoutineStep);
  if (!own.length) return NO_ROUTINES;
  return {
    ids: [...new Set(own.flatMap(rememberedIds))].join(),
    lacksDetails: own.some((step) => !rememberedIds(step).length && routineResultLeftOut(step)),
  };
});
