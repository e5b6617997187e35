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
/** A tool that calls other tools by name. */
const CALLER = 'call_qel_tool';
const SAVING_ACTIONS = ['create', 'add', 'update'];

const ROUTINE_ID = /(?<!\w)id\s*=\s*([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})/gi;

const NONE: readonly string[] = [];

/** Checks only the name: most steps are others, and parsing their inputs may be slow. */
const mayBeRoutineStep = (step: ToolRow): boolean => {
  const name = toolName(step);
  return name === TOOL || name === CALLER || name.endsWith(`__${TOOL}`);
};

/** The action of a routine step, "" if it names none; null for steps that aren't about routines. */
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

/**
 * Whether a step may have saved a routine whose id the server left out. Without the step's details, its
 * action may be missing, too.
 */
export function routineResultLeftOut(step: ToolRow): boolean {
  if (step.detailsDeferred !== true && step.detailsOmitted !== true) return false;
  if (!mayBeRoutineStep(step) || !hasSucceeded(step) || savedIds(step).length) return false;
  return !toolInput(step) || SAVING_ACTIONS.includes(actionOf(step) ?? '');
}

/** Routine ids by step, because the same reply may later arrive without details. */
const seen = new Map<string, readonly string[]>();

/** Steps without an id get one made from their name, which isn't unique across chats. */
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
  /** Joined by commas, so that an unchanged list is an equal string. */
  ids: string;
  /** Some ids are only known once the reply's details are loaded. */
  lacksDetails: boolean;
};

const NO_ROUTINES: ReplyRoutines = { ids: '', lacksDetails: false };

/** The routines of a reply, including ids remembered from before. */
export const replyRoutines = memoize((steps: readonly ToolRow[]): ReplyRoutines => {
  const own = steps.filter(mayBeRoutineStep);
  if (!own.length) return NO_ROUTINES;
  return {
    ids: [...new Set(own.flatMap(rememberedIds))].join(),
    lacksDetails: own.some((step) => !rememberedIds(step).length && routineResultLeftOut(step)),
  };
});
