import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, patch, post, remove } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import {
  anything,
  either,
  flag,
  id,
  list,
  member,
  nameText,
  number,
  oneOf,
  otherwise,
  type Read,
  record,
  text,
} from '@/lib/readers';

const RUNS_SHOWN = 100;

const schedule = record(
  {},
  {
    /** "once"; all other values mean a repeated routine. */
    kind: text,
    /** For "once": the local time in the routine's time zone, unless the text contains an offset. */
    at: text,
    every: oneOf('minute', 'hour', 'day', 'week', 'month'),
    interval: either(number, text),
    time: text,
    /** 1 is Monday. */
    weekdays: list(number),
    monthday: number,
    until: text,
  },
);
export type RoutineSchedule = Read<typeof schedule>;

const routine = record(
  { id },
  {
    title: nameText,
    prompt: text,
    /** "active", "paused" or "done" (never runs again). */
    status: text,
    is_running: flag,
    schedule,
    timezone: text,
    cadence: text,
    next_run_at: text,
    last_run: record({}, { at: text, status: text, reason: text }),
    /** Older servers send the next two fields instead. */
    last_run_at: text,
    last_status: text,
    /** "cloud", "my_computer" or "my_computer_only". */
    run_location: text,
    skill_id: id,
    skill_name: text,
    /** Null: the account's default model. */
    model: text,
    reasoning_effort: text,
    project_id: id,
    /** Null: the same connectors as in chats. */
    connector_ids: list(id),
    skip_confirmations: flag,
    /** "thread": all runs write into the chat `deliver_conversation_id`. */
    context_mode: text,
    deliver_conversation_id: id,
    /** "always", or "changes" to notify only when the result has changed. */
    notify: text,
    bot_id: id,
  },
);
export type Routine = Read<typeof routine>;

export type RoutineDraft = {
  skill_id?: string | null;
  model?: string | null;
  reasoning_effort?: string | null;
  skip_confirmations?: boolean;
  connector_ids?: readonly string[] | null;
  project_id?: string | null;
  suggestion_key?: string;
  status?: string;
  title?: string;
  prompt?: string;
  schedule?: RoutineSchedule;
  timezone?: string;
  run_location?: string;
  bot_id?: string | null;
  context_mode?: 'standalone' | 'thread';
  deliver_conversation_id?: string | null;
  notify?: 'always' | 'changes';
};

const run = record(
  { id },
  {
    /** "running", "done", "failed", "needs_user", "skipped" … */
    status: text,
    started_at: text,
    location_used: text,
    reason: text,
    error: text,
    output: text,
    conversation_id: id,
    message_id: id,
  },
);
export type RoutineRun = Read<typeof run>;

const options = record(
  {},
  {
    timezone: text,
    devices: list(record({}, { device_id: id, name: text })),
    model_name: text,
    reasoning_effort: text,
  },
);
export type ScheduleOptions = Read<typeof options>;

const approvalRule = record(
  { id },
  {
    /** "require": always ask the user; "allow": never ask. */
    effect: oneOf('require', 'allow'),
    category: text,
    target: text,
    bot_id: id,
  },
);
export type ApprovalRule = Read<typeof approvalRule>;
const approvalRules = list(approvalRule);

export type ApprovalRuleDraft = {
  effect: 'require' | 'allow';
  category: string;
  target: string | null;
  bot_id: string | null;
};

export const routineCalls = {
  listSchedules: (language: string) =>
    get(withQuery('/today/schedules', { language }), otherwise(member('items', list(routine)), [])),
  createSchedule: (body: RoutineDraft, language: string) =>
    post(withQuery('/today/schedules', { language }), body, anything),
  patchSchedule: (scheduleId: string, body: RoutineDraft, language: string) =>
    retryOnce(() => patch(withQuery(path`/today/schedules/${scheduleId}`, { language }), body, routine)),
  deleteSchedule: (scheduleId: string) => remove(path`/today/schedules/${scheduleId}`, anything),
  runScheduleNow: (scheduleId: string) => post(path`/today/schedules/${scheduleId}/run`, undefined, anything),
  scheduleRuns: (scheduleId: string) =>
    get(
      withQuery(path`/today/schedules/${scheduleId}/runs`, { limit: RUNS_SHOWN }),
      member('items', list(run)),
    ),
  scheduleOptions: () => get('/today/schedules/options', options),

  approvalRules: (opts?: CallOptions) =>
    get('/approval-rules', either(approvalRules, member('rules', approvalRules)), opts),
  createApprovalRule: (body: ApprovalRuleDraft, opts?: CallOptions) =>
    post('/approval-rules', body, approvalRule, opts),
  deleteApprovalRule: (ruleId: string, opts?: CallOptions) =>
    retryOnce(() => remove(path`/approval-rules/${ruleId}`, anything, opts)),
};
