/*
 * Keeps routines and carries out their runs. A timer looks for routines that are due, plans their
 * next time and starts a run, which writes its result into a chat like a reply. Runs in progress
 * are also held in a map by routine id, and a run that no longer finds itself there stops without
 * recording anything. This is how deleting a routine or stopping all runs reaches work that is
 * still waiting. A routine's status turns to done once it is active but has no next time.
 */
import { randomUUID } from 'node:crypto';
import { newConversation } from '../chats/newConversation';
import type { Conversation } from '../chats/state';
import { HANDOFF } from '../cloud-browser/handoffStep';
import { type Fields, refuse, textOf, textsOf } from '../core/http';
import type { Service } from '../core/service';
import { type WrittenLanguage, writtenLanguage } from '../core/writtenLanguage';
import { askForHands } from '../turns/scripts/computers';
import { nextRun, readSchedule, readZone } from './schedule';
import { resultId } from './seedIds';
import { ROUTINE_DEFAULTS, type Routine, type Run } from './state';

/**
 * The time between two looks at what is due, so a routine may start about five seconds late.
 */
const CLOCK_MS = 5000;
const RUN_MS = 8000;
const BUSY_MS = 1000;
const MOST_ACTIVE = 10;

/**
 * Everything except the spoken text is copied onto the run when it ends.
 */
type Ending = Pick<Run, 'status'> &
  Partial<Pick<Run, 'reason' | 'error' | 'location' | 'handle'>> & { says: string };

/** Words in the instructions choose how a run ends. */
const ENDINGS: readonly (readonly [words: string, ending: Ending])[] = [
  ['demo needs my hands', { status: 'needs_user', handle: 'screen', says: 'The page waits for you.' }],
  ['demo needs me', { status: 'needs_user', says: 'I have come this far, and need you now.' }],
  [
    'demo fail',
    { status: 'failed', error: 'The page could not be read.', says: 'I could not read the page.' },
  ],
  ['demo blocked', { status: 'done', reason: 'blocked', says: 'The site did not let me look.' }],
  [
    'demo offline',
    { status: 'done', reason: 'device_offline', location: 'cloud', says: 'Done in the cloud.' },
  ],
];

const DONE: Readonly<Record<WrittenLanguage, string>> = {
  en: 'Done as you asked: ',
  'zh-CN': '已按你的要求完成：',
  'zh-TW': '已依你的要求完成：',
  ja: 'ご指示のとおり完了しました：',
  ko: '요청하신 대로 완료했습니다: ',
  es: 'Hecho como pediste: ',
  'pt-BR': 'Feito como você pediu: ',
  id: 'Selesai sesuai permintaan: ',
  vi: 'Đã làm xong theo yêu cầu: ',
};

/**
 * The first matching entry wins if the prompt holds the words of several, and case counts. Any
 * other prompt succeeds, and is repeated in the reply after a sentence in its own language.
 */
function endingOf({ title, prompt }: Routine): Ending {
  const scripted = ENDINGS.find(([words]) => prompt.includes(words))?.[1];
  return scripted ?? { status: 'done', says: `**${title}**\n\n${DONE[writtenLanguage(prompt)]}${prompt}` };
}

const orNull = (value: unknown) => textOf(value) || null;

/**
 * Reads only the fields that were given, so a change leaves the others alone. Null counts as
 * given. Names without a reader, such as an id or an account, are ignored. A bad value is refused
 * here, before anything has been stored.
 */
function changesOf(body: Fields): Partial<Routine> {
  const words = (name: string) => textOf(body[name]).trim() || refuse(422, `The ${name} is missing`);
  const readers: { [Name in keyof Routine]?: () => Routine[Name] } = {
    title: () => words('title'),
    prompt: () => words('prompt'),
    // Done can't be set from outside: any value but "paused" means active.
    status: () => (body.status === 'paused' ? 'paused' : 'active'),
    schedule: () => readSchedule(body.schedule),
    timezone: () => readZone(body.timezone),
    run_location: () => textOf(body.run_location) || 'cloud',
    skill_id: () => orNull(body.skill_id),
    model: () => orNull(body.model),
    reasoning_effort: () => orNull(body.reasoning_effort),
    project_id: () => orNull(body.project_id),
    // Null and an empty list are kept apart.
    connector_ids: () => (body.connector_ids === null ? null : textsOf(body.connector_ids)),
    skip_confirmations: () => body.skip_confirmations === true,
    context_mode: () => (body.context_mode === 'thread' ? 'thread' : 'standalone'),
    deliver_conversation_id: () => orNull(body.deliver_conversation_id),
    notify: () => (body.notify === 'changes' ? 'changes' : 'always'),
  };
  const given = Object.entries(readers).filter(([name]) => body[name] !== undefined);
  return Object.fromEntries(given.map(([name, read]) => [name, read()]));
}

/**
 * Takes a function instead of the service itself and calls it only when something is needed, so
 * the service may still be under construction at this point.
 */
export function createRoutines(service: () => Service) {
  // Holds the current run by routine id, at most one for each routine.
  const running = new Map<string, Run>();
  const state = () => service().state.routines;
  const runOf = ({ id }: Routine) => state().runs.find((one) => one.routineId === id);

  // Must follow a change of status, schedule or time zone. A routine that isn't active gets no
  // next time, so the timer passes over it.
  const plan = (routine: Routine, after = Date.now()) => {
    const { schedule, timezone, madeAt, status } = routine;
    routine.nextRunAt = status === 'active' ? nextRun(schedule, timezone, madeAt, after) : null;
  };

  // Relies on an up-to-date next time, so plan first.
  const endIfOver = (routine: Routine) => {
    if (routine.status === 'active' && routine.nextRunAt === null) routine.status = 'done';
  };

  // The routine itself isn't counted, so one of ten active routines can still be run by hand. The
  // callers go on after this check, which works only because a refusal does not return.
  const requireRoom = ({ id, accountId }: Pick<Routine, 'accountId'> & { id?: string }) => {
    const others = state().routines.filter(
      (one) => one.accountId === accountId && one.status === 'active' && one.id !== id,
    );
    if (others.length >= MOST_ACTIVE) refuse(400, `ROUTINE_LIMIT:${MOST_ACTIVE}`);
  };

  const chatOf = (routine: Routine): Conversation => {
    const { conversations } = service().state.chats;
    const own = conversations.filter((one) => one.ownerId === routine.accountId);
    // Without a chosen chat, the account's first chat of the kind "ai" is taken. This matters only
    // in thread mode; otherwise, or if no such chat is found, the routine gets a chat of its own,
    // which later runs use again.
    const chosen = own.find((one) =>
      routine.deliver_conversation_id ? one.id === routine.deliver_conversation_id : one.kind === 'ai',
    );
    if (routine.context_mode === 'thread' && chosen) return chosen;
    const known = own.find((one) => one.routine?.task_id === routine.id);
    if (known) return known;
    const { id, accountId, title } = routine;
    const chat = newConversation({ ownerId: accountId, title, routine: { task_id: id, title } });
    conversations.push(chat);
    service().feed.send([accountId], { type: 'threads_changed' });
    return chat;
  };

  /** Writes the result like a reply, once no other reply runs in the chat. */
  const work = async (routine: Routine, run: Run, chat: Conversation) => {
    const { replies } = service();
    while (replies.isRunning(chat.id)) await new Promise((resolve) => setTimeout(resolve, BUSY_MS));
    // The wait may have been long, and the routine may have been deleted or all runs stopped in
    // the meantime.
    if (running.get(routine.id) !== run) return;
    const { says, ...ending } = endingOf(routine);
    const { id: task_id, title } = routine;
    // The message id is derived from the run's id, so that deletion can tell this reply from
    // others in the same chat.
    const result = { id: resultId(run.id), metadata: { scheduled_task: { task_id, run_id: run.id, title } } };
    const isWhole = await replies.write(chat, result, async (scene) => {
      await scene.wait(RUN_MS);
      if (ending.handle === 'screen') askForHands(scene).handoff.end(HANDOFF.output);
      await scene.say(says);
    });
    // The routine may have been deleted meanwhile.
    if (running.get(routine.id) !== run) return;
    running.delete(routine.id);
    // A reply that was cut short makes the run fail, whatever ending was chosen for it.
    Object.assign(run, isWhole ? ending : { status: 'failed', error: 'The run was stopped.' });
    // An interrupted reply may have left no message, and the run must not point to one that isn't
    // there.
    if (chat.messages.some(({ id }) => id === result.id)) run.messageId = result.id;
    if (!run.error) run.output = says;
    // Comes after the run, so a one-time routine stays active while its only run goes on.
    endIfOver(routine);
    service().changed();
  };

  const start = (routine: Routine) => {
    const chat = chatOf(routine);
    const run: Run = {
      id: randomUUID(),
      routineId: routine.id,
      status: 'running',
      startedAt: Date.now(),
      location: routine.run_location === 'cloud' ? 'cloud' : 'computer',
      reason: null,
      error: null,
      output: null,
      conversationId: chat.id,
      messageId: null,
      handle: 'reply',
    };
    state().runs.unshift(run);
    // Must come before the work starts: if the chat is free, the work checks this map at once and
    // would give up without the entry.
    running.set(routine.id, run);
    void work(routine, run, chat);
    service().changed();
  };

  const runDue = () => {
    const now = Date.now();
    for (const routine of state().routines) {
      // A routine that is due while it runs waits.
      if (routine.nextRunAt === null || routine.nextRunAt > now || running.has(routine.id)) continue;
      // Planning from now on means that times missed meanwhile lead to one run and not to several.
      // A one-time routine is left with no next time here.
      plan(routine, now);
      start(routine);
    }
  };
  // The timer alone does not keep the process alive.
  const clock = setInterval(runDue, CLOCK_MS).unref();

  return {
    isRunning: ({ id }: Routine) => running.has(id),
    lastRun: runOf,

    create(accountId: string, body: Fields): Routine {
      // The empty defaults make a missing title or prompt count as given, so it is refused.
      // Without them the reader would skip it.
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
      // A one-time schedule in the past yields no next time, so the routine is stored as done from
      // the start.
      plan(routine);
      endIfOver(routine);
      state().routines.unshift(routine);
      return routine;
    },

    change(routine: Routine, body: Fields) {
      const changes = changesOf(body);
      // A finished routine with a new time becomes active again.
      if (changes.schedule && routine.status === 'done') changes.status ??= 'active';
      // Checked before anything is assigned, so a refusal leaves the routine as it was.
      if (changes.status === 'active' && routine.status !== 'active') requireRoom(routine);
      const isReplanned = changes.schedule || changes.timezone || changes.status;
      // Intervals are counted from this time, so a new schedule starts its count anew.
      Object.assign(routine, changes, changes.schedule && { madeAt: Date.now() });
      if (isReplanned) plan(routine);
      // During a run this is left to the end of the run.
      if (!running.has(routine.id)) endIfOver(routine);
    },

    // Leaves the planned next time alone, and works for paused and finished routines too.
    run(routine: Routine) {
      if (running.has(routine.id)) refuse(409, 'The routine is running');
      requireRoom(routine);
      start(routine);
    },

    /** Marks runs that waited for the user's answer in this chat as done. */
    answer({ id }: Conversation) {
      for (const run of state().runs)
        if (run.status === 'needs_user' && run.conversationId === id) run.status = 'done';
    },

    delete(routine: Routine) {
      const { routines, runs } = state();
      const run = running.get(routine.id);
      // Comes first, so that the waiting work finds its entry gone and records nothing more.
      running.delete(routine.id);
      const turn = run && service().replies.of(run.conversationId ?? '');
      // The chat may be busy with a reply that this run is still waiting for. That one must go on,
      // so only the run's own reply is cancelled.
      if (turn?.state.ai_message_id === resultId(run?.id ?? '')) service().replies.cancel(turn);
      Object.assign(state(), {
        routines: routines.filter((one) => one !== routine),
        runs: runs.filter((one) => one.routineId !== routine.id),
      });
    },

    stopRuns() {
      running.clear();
      // Goes by the recorded status and not by the map, so it also covers runs that have no entry
      // there.
      for (const run of state().runs) {
        if (run.status === 'running')
          Object.assign(run, { status: 'failed', error: 'The service was restarted.' });
      }
    },
    endClock: () => clearInterval(clock),
  };
}

export type Routines = ReturnType<typeof createRoutines>;
