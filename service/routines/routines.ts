import { randomUUID } from 'node:crypto';
import { audienceOf } from '../chats/access';
import { addMessage } from '../chats/messages';
import { newConversation } from '../chats/newConversation';
import type { Conversation } from '../chats/state';
import { markUnread } from '../chats/unread';
import { type Fields, refuse, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { nextRun, readSchedule, readZone } from './schedule';
import { resultId } from './seedIds';
import { ROUTINE_DEFAULTS, type Routine, type Run } from './state';

const CLOCK_MS = 5000;
const RUN_MS = 8000;
const MOST_ACTIVE = 10;

type Ending = Pick<Run, 'status'> &
  Partial<Pick<Run, 'reason' | 'error' | 'location' | 'handle'>> & { says: string };

/** Words in the instructions decide how a run ends. */
const ENDINGS: readonly (readonly [words: string, ending: Ending])[] = [
  ['demo needs my hands', { status: 'needs_user', handle: 'screen', says: 'The page waits for you.' }],
  ['demo needs me', { status: 'needs_user', says: 'I have come this far, and need you now.' }],
  ['demo fail', { status: 'failed', error: 'The page could not be read.', says: '' }],
  ['demo blocked', { status: 'done', reason: 'blocked', says: 'The site did not let me look.' }],
  [
    'demo offline',
    { status: 'done', reason: 'device_offline', location: 'cloud', says: 'Done in the cloud.' },
  ],
];

function endingOf({ title, prompt }: Routine): Ending {
  const scripted = ENDINGS.find(([words]) => prompt.includes(words))?.[1];
  return scripted ?? { status: 'done', says: `**${title}**\n\nDone as you asked: ${prompt}` };
}

const orNull = (value: unknown) => textOf(value) || null;

/** The members that a call changes, each as it is kept. */
function changesOf(body: Fields): Partial<Routine> {
  const words = (name: string) => textOf(body[name]).trim() || refuse(422, `The ${name} is missing`);
  const readers: { [Name in keyof Routine]?: () => Routine[Name] } = {
    title: () => words('title'),
    prompt: () => words('prompt'),
    status: () => (body.status === 'paused' ? 'paused' : 'active'),
    schedule: () => readSchedule(body.schedule),
    timezone: () => readZone(body.timezone),
    run_location: () => textOf(body.run_location) || 'cloud',
    skill_id: () => orNull(body.skill_id),
    model: () => orNull(body.model),
    reasoning_effort: () => orNull(body.reasoning_effort),
    project_id: () => orNull(body.project_id),
    connector_ids: () => (body.connector_ids === null ? null : textsOf(body.connector_ids)),
    skip_confirmations: () => body.skip_confirmations === true,
    context_mode: () => (body.context_mode === 'thread' ? 'thread' : 'standalone'),
    deliver_conversation_id: () => orNull(body.deliver_conversation_id),
    notify: () => (body.notify === 'changes' ? 'changes' : 'always'),
  };
  const given = Object.entries(readers).filter(([name]) => body[name] !== undefined);
  return Object.fromEntries(given.map(([name, read]) => [name, read()]));
}

/** Routines run by themselves, whether somebody looks or not. */
export function createRoutines(service: () => Service) {
  const running = new Map<string, NodeJS.Timeout>();
  const state = () => service().state.routines;
  const runOf = ({ id }: Routine) => state().runs.find((one) => one.routineId === id);

  const plan = (routine: Routine, after = Date.now()) => {
    const { schedule, timezone, madeAt, status } = routine;
    routine.nextRunAt = status === 'active' ? nextRun(schedule, timezone, madeAt, after) : null;
  };

  const requireRoom = ({ id, accountId }: Pick<Routine, 'accountId'> & { id?: string }) => {
    const others = state().routines.filter(
      (one) => one.accountId === accountId && one.status === 'active' && one.id !== id,
    );
    if (others.length >= MOST_ACTIVE) refuse(400, `ROUTINE_LIMIT:${MOST_ACTIVE}`);
  };

  /** Results come into the chosen chat, else into one that belongs to the routine. */
  const chatOf = (routine: Routine): Conversation => {
    const { conversations } = service().state.chats;
    const own = conversations.filter((one) => one.ownerId === routine.accountId);
    const chosen = own.find((one) =>
      routine.deliver_conversation_id ? one.id === routine.deliver_conversation_id : one.kind === 'ai',
    );
    if (routine.context_mode === 'thread' && chosen) return chosen;
    const known = own.find((one) => one.routine?.task_id === routine.id);
    if (known) return known;
    const { id, accountId, title } = routine;
    const chat = newConversation({ ownerId: accountId, title, routine: { task_id: id, title } });
    conversations.push(chat);
    return chat;
  };

  const deliver = (routine: Routine, run: Run, content: string) => {
    const chat = chatOf(routine);
    const message = addMessage(service().state.chats, chat, {
      id: resultId(run.id),
      is_user: false,
      content,
      metadata: { scheduled_task: { task_id: routine.id, run_id: run.id, title: routine.title } },
    });
    markUnread(service().state, chat, message);
    Object.assign(run, { conversationId: chat.id, messageId: message.id, output: content });
    service().feed.send(audienceOf(chat), { type: 'conversation_message', conversation_id: chat.id });
    service().feed.send(audienceOf(chat), { type: 'threads_changed' });
  };

  const finish = (routine: Routine, run: Run) => {
    running.delete(routine.id);
    // It may have been deleted meanwhile.
    if (!state().routines.includes(routine)) return;
    const { says, ...ending } = endingOf(routine);
    Object.assign(run, ending);
    if (says) deliver(routine, run, says);
    if (routine.status === 'active' && routine.nextRunAt === null) routine.status = 'done';
    service().changed();
  };

  const start = (routine: Routine) => {
    const run: Run = {
      id: randomUUID(),
      routineId: routine.id,
      status: 'running',
      startedAt: Date.now(),
      location: routine.run_location === 'cloud' ? 'cloud' : 'computer',
      reason: null,
      error: null,
      output: null,
      conversationId: chatOf(routine).id,
      messageId: null,
      handle: 'reply',
    };
    state().runs.unshift(run);
    running.set(
      routine.id,
      setTimeout(() => finish(routine, run), RUN_MS),
    );
    service().changed();
  };

  const runDue = () => {
    const now = Date.now();
    for (const routine of state().routines) {
      // One that is due again while it runs waits.
      if (routine.nextRunAt === null || routine.nextRunAt > now || running.has(routine.id)) continue;
      plan(routine, now);
      start(routine);
    }
  };
  const clock = setInterval(runDue, CLOCK_MS).unref();

  return {
    isRunning: ({ id }: Routine) => running.has(id),
    lastRun: runOf,

    create(accountId: string, body: Fields): Routine {
      const changes = changesOf({ title: '', prompt: '', ...body });
      const routine: Routine = {
        ...ROUTINE_DEFAULTS,
        title: '',
        prompt: '',
        schedule: readSchedule(body.schedule),
        ...changes,
        id: randomUUID(),
        accountId,
        madeAt: Date.now(),
      };
      if (routine.status === 'active') requireRoom({ accountId });
      plan(routine);
      state().routines.unshift(routine);
      return routine;
    },

    change(routine: Routine, body: Fields) {
      const changes = changesOf(body);
      if (changes.status === 'active' && routine.status !== 'active') requireRoom(routine);
      const isReplanned = changes.schedule || changes.timezone || changes.status;
      Object.assign(routine, changes, changes.schedule && { madeAt: Date.now() });
      if (isReplanned) plan(routine);
    },

    run(routine: Routine) {
      if (running.has(routine.id)) refuse(409, 'The routine is running');
      requireRoom(routine);
      start(routine);
    },

    delete(routine: Routine) {
      const { routines, runs } = state();
      clearTimeout(running.get(routine.id));
      running.delete(routine.id);
      Object.assign(state(), {
        routines: routines.filter((one) => one !== routine),
        runs: runs.filter((one) => one.routineId !== routine.id),
      });
    },

    /** Nobody goes on with a run after the service has ended or begun anew. */
    stopRuns() {
      for (const timer of running.values()) clearTimeout(timer);
      running.clear();
      for (const run of state().runs) {
        if (run.status === 'running')
          Object.assign(run, { status: 'failed', error: 'The service was restarted.' });
      }
    },
    endClock: () => clearInterval(clock),
  };
}

export type Routines = ReturnType<typeof createRoutines>;
