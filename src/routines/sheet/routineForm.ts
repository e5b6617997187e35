/*
 * Turns a routine record into an editable form and the form back into request bodies. `formOf`
 * fills the form from a new, saved or suggested routine, `patchOf` builds the request for one
 * changed part, and `createBody` builds the one for the whole routine. Both build the context,
 * model and schedule with the same helpers, so a part is sent alike in either case. Null instead
 * of a body means that the form can't be sent yet.
 */
import type { RoutineDraft } from '@/api/endpoints/work/routines';
import type { Routine } from '../routineRecords';
import { type ScheduleForm, scheduleChange, scheduleFormOf } from './scheduleForm';

/** A routine that the assistant proposes and the user may create. */
type SuggestedRoutine = Omit<Routine, 'id'> & { id?: undefined; suggestion_key?: string };

/**
 * A saved routine has an id and a suggested one doesn't; `contextOf` relies on this to choose the
 * default mode.
 */
export type RoutineTask = 'new' | Routine | SuggestedRoutine;

export const RUN_LOCATIONS = ['cloud', 'my_computer', 'my_computer_only'] as const;
export type RunLocation = (typeof RUN_LOCATIONS)[number];

export const NOTIFY_CHOICES = ['always', 'changes'] as const;

type RunContext = { mode: 'standalone' } | { mode: 'thread'; chatId: string };

export const MAX_INSTRUCTIONS_LENGTH = 4000;

export type RoutineForm = {
  name: string;
  instructions: string;
  context: RunContext;
  notify: (typeof NOTIFY_CHOICES)[number];
  runLocation: RunLocation;
  /** Without a model, the effort has no effect but is kept. */
  model: { value: string | null; effort: string };
  skill: string | null;
  /** Null: the routine uses the connectors of the assistant that runs it. */
  connectors: readonly string[] | null;
  skipConfirmations: boolean;
  schedule: ScheduleForm;
  timezone: string;
};

/** Each part is saved by a request of its own, except for the schedule and its time zone. */
export const FORM_PARTS = [
  'name',
  'instructions',
  'context',
  'notify',
  'runLocation',
  'model',
  'skill',
  'connectors',
  'skipConfirmations',
  'schedule',
  'timezone',
] as const satisfies readonly (keyof RoutineForm)[];
export type FormPart = (typeof FORM_PARTS)[number];

/**
 * Only undefined means unedited: `{ skill: null, name: undefined }` gives `['skill']`. The result
 * follows the order of `FORM_PARTS`, not that of the edits.
 */
export const partsOf = (edits: Partial<RoutineForm>): readonly FormPart[] =>
  FORM_PARTS.filter((part) => edits[part] !== undefined);

/**
 * A thread without a conversation gets an empty `chatId`, which `deliveryChat` later reads as the
 * assistant's own chat. Any mode other than 'thread' becomes standalone.
 */
function contextOf(task: Routine | SuggestedRoutine | null): RunContext {
  // Routines saved without a mode run in a chat.
  const defaultMode = task?.id ? 'thread' : 'standalone';
  const mode = task?.context_mode ?? defaultMode;
  return mode === 'thread' ? { mode, chatId: task?.deliver_conversation_id ?? '' } : { mode: 'standalone' };
}

export function formOf(task: RoutineTask, defaultZone: string): RoutineForm {
  const source = task === 'new' ? null : task;
  // An empty zone also falls back to the default. The schedule fields are filled using the same
  // zone that the form gets, so the two belong together.
  const timezone = source?.timezone || defaultZone;
  // Missing or unknown values get a default that the form can show: an unknown run location
  // becomes 'cloud', and any `notify` other than 'changes' becomes 'always'.
  return {
    name: source?.title ?? '',
    instructions: source?.prompt ?? '',
    context: contextOf(source),
    notify: source?.notify === 'changes' ? 'changes' : 'always',
    runLocation: RUN_LOCATIONS.find((one) => one === source?.run_location) ?? 'cloud',
    model: { value: source?.model ?? null, effort: source?.reasoning_effort ?? 'low' },
    skill: source?.skill_id ?? null,
    connectors: source?.connector_ids ?? null,
    skipConfirmations: source?.skip_confirmations ?? false,
    schedule: scheduleFormOf(source?.schedule, timezone),
    timezone,
  };
}

/** The parts that one request saves. */
export const partsSavedWith = (part: FormPart): readonly FormPart[] =>
  part === 'schedule' || part === 'timezone' ? ['schedule', 'timezone'] : [part];

/**
 * The conversation id is sent in both modes. In standalone mode it is an explicit null, so a patch
 * doesn't leave the earlier chat unmentioned.
 */
const contextBody = (context: RunContext, chatId: string) =>
  context.mode === 'thread'
    ? { context_mode: context.mode, deliver_conversation_id: chatId || null }
    : { context_mode: context.mode, deliver_conversation_id: null };

/**
 * The effort is sent only with a model: `{ value: null, effort: 'low' }` gives null for both
 * fields, while the form itself keeps 'low'.
 */
const modelBody = ({ value, effort }: RoutineForm['model']) => ({
  model: value,
  reasoning_effort: value && effort,
});

/** The request that saves a part; null if the part isn't valid. */
export function patchOf(form: RoutineForm, part: FormPart): RoutineDraft | null {
  switch (part) {
    case 'name':
      // Text is trimmed before the check, so a name of spaces alone is invalid rather than saved
      // as empty.
      return form.name.trim() ? { title: form.name.trim() } : null;
    case 'instructions':
      return form.instructions.trim() ? { prompt: form.instructions.trim() } : null;
    case 'context':
      // Sends just what the user chose: without a chosen chat the id is null. `createBody` instead
      // sends the chat that `deliveryChat` has found.
      return contextBody(form.context, form.context.mode === 'thread' ? form.context.chatId : '');
    case 'notify':
      return { notify: form.notify };
    case 'runLocation':
      return { run_location: form.runLocation };
    case 'model':
      return modelBody(form.model);
    case 'skill':
      return { skill_id: form.skill };
    case 'connectors':
      return { connector_ids: form.connectors };
    case 'skipConfirmations':
      return { skip_confirmations: form.skipConfirmations };
    case 'schedule':
    case 'timezone':
      // Both parts give the same body, in line with `partsSavedWith`, so one request covers a
      // change to either or both.
      return scheduleChange(form.schedule, form.timezone);
  }
}

export type AccountInfo = { assistantChatId: string; hasDevices: boolean };

/** Returns the chat that gets the results: if the user chose none, the assistant's own chat. */
export const deliveryChat = ({ context }: RoutineForm, { assistantChatId }: AccountInfo): string =>
  context.mode === 'thread' ? context.chatId || assistantChatId : '';

/** The request that creates the routine; null if the form isn't complete. */
export function createBody(form: RoutineForm, task: RoutineTask, account: AccountInfo): RoutineDraft | null {
  const when = scheduleChange(form.schedule, form.timezone);
  const chatId = deliveryChat(form, account);
  // A thread needs a chat, either chosen or the assistant's own, and any location other than the
  // cloud needs a device. The name and instructions must contain more than spaces.
  const isComplete =
    form.name.trim() !== '' &&
    form.instructions.trim() !== '' &&
    (form.context.mode === 'standalone' || chatId !== '') &&
    (form.runLocation === 'cloud' || account.hasDevices);
  if (!when || !isComplete) return null;

  const source = task === 'new' ? null : task;
  // Set only for a suggestion that has a key. The status is sent only along with that key:
  // 'paused' is kept and anything else becomes 'active'.
  const suggestion = source && 'suggestion_key' in source ? source.suggestion_key : undefined;
  // A routine that runs once is sent with 'always' even if the form says 'changes'. The form isn't
  // altered, so the user's choice is still there if the frequency changes.
  return {
    skill_id: form.skill,
    ...modelBody(form.model),
    skip_confirmations: form.skipConfirmations,
    connector_ids: form.connectors,
    project_id: source?.project_id ?? null,
    ...(suggestion && {
      suggestion_key: suggestion,
      status: source?.status === 'paused' ? 'paused' : 'active',
    }),
    title: form.name.trim(),
    prompt: form.instructions.trim(),
    ...when,
    run_location: form.runLocation,
    bot_id: null,
    ...contextBody(form.context, chatId),
    notify: form.schedule.frequency === 'once' ? 'always' : form.notify,
  };
}
