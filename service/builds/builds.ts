/*
 * Plays the part of a job queue without any timer: progress and completion are worked out from the
 * clock when somebody asks. A job starts as running, and settled passes it to deliver once its
 * time is up. That stores the file or app, charges for it and sets the status, and then the job's
 * tag inside the chat messages is rewritten. The service comes as a function and is called only
 * inside the methods, at the moment it is needed.
 */
import { randomUUID } from 'node:crypto';
import { appAddress, putApp } from '../apps/records';
import type { Conversation } from '../chats/state';
import type { Fields } from '../core/http';
import type { Service } from '../core/service';
import { addLibraryFile } from '../files/library';
import { typeOfName } from '../files/sendFile';
import { buildCost, charge } from '../usage/replyCost';
import type { Build, BuildKind } from './state';

export const WHY_FAILED = 'The notes hold nothing to write about.';

const STEP_MS = 2000;
const BUILD_MS = 8000;
const BUILD_CREDITS = 45;

const STEPS: Readonly<Record<BuildKind, readonly Fields[]>> = {
  file: [
    { tool: 'read_file', path: 'notes.md', detail: '12 notes about the harbour' },
    { tool: 'search', detail: 'Boats in the harbour since 2019' },
    { tool: 'write_file', path: 'report.pdf' },
    { op: 'check', path: 'report.pdf', detail: 'Every figure has its source' },
  ],
  app: [
    { tool: 'write_file', path: 'index.html' },
    { tool: 'edit_file', path: 'tides.js', diff: '- const high = 3;\n+ const high = tide.high;' },
    { tool: 'run', detail: '8 tests passed' },
    { op: 'publish' },
  ],
};

/**
 * After 4.5 seconds, 1 + floor(4500 / 2000) gives 3 begun steps: two completed and the third
 * running. The count stops at the length of the list, so the last step keeps running until the
 * status changes; from then on every step is listed as completed.
 */
export function buildSteps(build: Build): Fields[] {
  const steps = STEPS[build.kind];
  const begun = Math.min(steps.length, 1 + Math.floor((Date.now() - build.startedAt) / STEP_MS));
  const isOver = build.status !== 'running';
  return steps.slice(0, isOver ? steps.length : begun).map((step, place) => {
    const running = !isOver && place === begun - 1;
    return { ...step, status: running ? 'running' : 'completed' };
  });
}

/**
 * The result is spread last, so its fields win. A new app has no appId of its own and gets it here
 * from the result. While the job runs, the body carries neither status nor steps.
 */
const buildBody = (build: Build): Fields => ({
  jobId: build.id,
  resourceType: build.kind,
  kind: build.appId ? 'chat' : 'generate',
  conversationId: build.conversationId,
  title: build.title,
  ...(build.appId && { appId: build.appId }),
  ...(build.status !== 'running' && { status: build.status, steps: buildSteps(build) }),
  ...(build.status === 'failed' && { error: WHY_FAILED }),
  ...build.result,
});

export const buildTag = (build: Build) => `<qelbuild>${JSON.stringify(buildBody(build))}</qelbuild>`;

type Order = Pick<Build, 'kind' | 'title' | 'appId'> & { fileName?: string; fails?: boolean };

/** Jobs that build apps and files. A job whose time is up is finished when a client next asks about it. */
export function createBuilds(service: () => Service) {
  /** Results being stored, so that two simultaneous requests make only one file. */
  const delivering = new Map<string, Promise<void>>();
  // Held only in memory, beside the stored builds; a build without an entry becomes report.pdf.
  const fileNames = new Map<string, string>();

  // Stores the file twice: a seeded copy placed for the chat, and the same seed's bytes in the
  // owner's library. The first revision is then marked with the job that made it.
  const makeFile = async (build: Build): Promise<Fields> => {
    const { files } = service();
    const name = fileNames.get(build.id) ?? 'report.pdf';
    const path = files.placeSeed(build.conversationId, name);
    const file = await addLibraryFile(
      service(),
      { accountId: build.accountId, name, sourceConversationId: build.conversationId },
      files.seedBytes(name),
    );
    const [first] = file.revisions;
    if (first) first.jobId = build.id;
    return {
      fileId: file.id,
      fileExt: name.split('.').at(-1),
      version: 1,
      file: {
        file: path,
        name,
        ext: name.split('.').at(-1),
        mime: typeOfName(name),
        conversation_id: build.conversationId,
      },
    };
  };

  // A new app takes the id of its job, while a change passes the existing appId on, so that putApp
  // gets the same id again.
  const makeApp = ({ id, appId = id, accountId, title, conversationId }: Build): Fields => {
    const app = putApp(service(), { id: appId, accountId, title, conversationId });
    return { appId, token: app.token, url: appAddress(service(), app) };
  };

  /** Saves the result in the message, so that the chat shows it at once next time. */
  const writeDown = (build: Build) => {
    const chat = service().state.chats.conversations.find((one) => one.id === build.conversationId);
    for (const message of chat?.messages ?? []) {
      if (typeof message.content !== 'string' || !message.content.includes(build.id)) continue;
      // A message may hold several tags, so the match is as short as possible and only the tag
      // with this job's id is replaced. A function as replacement also keeps a "$" in a title from
      // being read as a pattern.
      message.content = message.content.replace(/<qelbuild>.*?<\/qelbuild>/gs, (tag) =>
        tag.includes(build.id) ? buildTag(build) : tag,
      );
    }
    service().changed();
  };

  // The status changes only after the result is in place, so a request that arrives while the file
  // is being stored still sees a running job. A job that fails skips both result and charge.
  const deliver = async (build: Build) => {
    if (!build.fails) {
      const { state } = service();
      const made = build.kind === 'file' ? await makeFile(build) : makeApp(build);
      build.result = { ...made, turnCost: buildCost(state, build.kind, BUILD_CREDITS) };
      const change = build.appId ? 'edit' : 'create';
      charge(state, build.accountId, `${build.kind}_build_${change}`, build.title, BUILD_CREDITS);
    }
    build.status = build.fails ? 'failed' : 'done';
    build.endedAt = Date.now();
    writeDown(build);
  };

  return {
    start({ id, ownerId }: Conversation, { fileName, fails = false, ...order }: Order): Build {
      const build: Build = {
        id: randomUUID(),
        accountId: ownerId,
        conversationId: id,
        startedAt: Date.now(),
        status: 'running',
        result: {},
        fails,
        ...order,
      };
      if (fileName) fileNames.set(build.id, fileName);
      service().state.builds.builds.push(build);
      return build;
    },

    async settled(build: Build): Promise<Build> {
      if (build.status === 'running' && Date.now() >= build.startedAt + BUILD_MS) {
        // Callers that arrive during the work await the same promise. The entry is removed on
        // failure too, so a later request can try again. The removal runs asynchronously, after
        // the line below has stored the entry, even when an app is made without waiting.
        const work = delivering.get(build.id) ?? deliver(build).finally(() => delivering.delete(build.id));
        delivering.set(build.id, work);
        await work;
      }
      return build;
    },

    // Does nothing to a job that is already over, so a result that was delivered and charged stays
    // as it is.
    cancel(build: Build) {
      if (build.status !== 'running') return;
      build.status = 'cancelled';
      writeDown(build);
    },
  };
}

export type Builds = ReturnType<typeof createBuilds>;
