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
/** Calls another tool by its name. */
const CALLER = 'call_qel_tool';
const SAVING_ACTIONS = ['create', 'add', 'update'];

const ROUTINE_ID = /(?<!\w)id\s*=\s*([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})/gi;

const NONE: readonly string[] = [];

/** By its name alone: most steps are others, and their inputs may be long. */
const mayBeRoutineStep = (step: ToolRow): boolean => {
  const name = toolName(step);
  return name === TOOL || name === CALLER || name.endsWith(`__${TOOL}`);
};

/** What a step did with routines, "" when it doesn't say; null for a step that is about something else. */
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

const savedIn = (step: ToolRow): readonly string[] =>
  mayBeRoutineStep(step) && hasSucceeded(step) ? idsIn(step) : NONE;

/** The routines that the steps of a reply have made or changed. */
export const savedRoutineIds = (steps: readonly ToolRow[]): readonly string[] => [
  ...new Set(steps.flatMap(savedIn)),
];

/**
 * Whether a step may have saved a routine whose id the server keeps back. With the details its input goes too, and so
 * the word for what it did.
 */
export function routineResultLeftOut(step: ToolRow): boolean {
  if (step.detailsDeferred !== true && step.detailsOmitted !== true) return false;
  if (!mayBeRoutineStep(step) || !hasSucceeded(step) || savedIn(step).length) return false;
  return !toolInput(step) || SAVING_ACTIONS.includes(actionOf(step) ?? '');
}

/** By step: replies that are shown later may come without their details. */
const seen = new Map<string, readonly string[]>();

/** Steps that were saved without an id are called the same in every chat. */
const hasOwnId = ({ id, name }: ToolRow) =>
  id !== '' && id !== name && !(id.startsWith(`${name}-`) && /^\d+$/.test(id.slice(name.length + 1)));

function knownIn(step: ToolRow): readonly string[] {
  if (!mayBeRoutineStep(step)) return NONE;
  const ids = savedIn(step);
  if (!hasOwnId(step)) return ids;
  if (ids.length) seen.set(step.id, ids);
  return ids.length ? ids : (seen.get(step.id) ?? NONE);
}

type ReplyRoutines = {
  /** Joined by commas: the same text while nothing has changed. */
  ids: string;
  /** Some can't be known before the details of the reply are there. */
  lacksDetails: boolean;
};

const NO_ROUTINES: ReplyRoutines = { ids: '', lacksDetails: false };

/** The routines of a reply, also those that were only seen earlier. */
export const replyRoutines = memoize((steps: readonly ToolRow[]): ReplyRoutines => {
  const own = steps.filter(mayBeRoutineStep);
  if (!own.length) return NO_ROUTINES;
  return {
    ids: [...new Set(own.flatMap(knownIn))].join(),
    lacksDetails: own.some((step) => !knownIn(step).length && routineResultLeftOut(step)),
  };
});
