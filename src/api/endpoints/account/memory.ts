/*
 * Reads and changes what the assistant remembers, for the account or for one project, together
 * with the memory switches and the global instructions. Calls that take a project id add it to the
 * address through `withProject`; the switches and instructions have no project. Changes that set
 * or delete something are wrapped in `retryOnce`, but a revision by the assistant is not.
 */
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, patch, post, put, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { anything, flag, id, list, orNull, type Read, record, text } from '@/lib/readers';

/** The assistant rewrites the text before the server answers. */
const REVISION_TIMEOUT_MS = 120_000;

const memoryEntry = record(
  { id },
  {
    title: text,
    text,
    created_at: text,
    updated_at: text,
  },
);
export type MemoryEntry = Read<typeof memoryEntry>;

const memoryFact = record({ id }, { fact: text, created_at: text, updated_at: text });
export type MemoryFact = Read<typeof memoryFact>;

const memory = record(
  {},
  {
    enabled: flag,
    /** Whether sensitive facts, for instance about health, may be remembered. */
    sensitive: flag,
    /** "project": the project has a memory of its own. */
    scope: text,
    use_account_memory: flag,
    /** What the assistant knows about the user. */
    you: list(memoryEntry),
    topics: list(memoryEntry),
    /** Older servers send these instead of topics. */
    facts: list(memoryFact),
  },
);
export type MemoryState = Read<typeof memory>;

const instructionsRecord = record({}, { instructions: text });

/**
 * Both switches share this reader, and each sends only its own field, so changing one doesn't
 * write an outdated value of the other.
 */
const settings = orNull(record({}, { enabled: flag, sensitive: flag }));

/**
 * Null and "" both become undefined, so an empty id means no project instead of a project with an
 * empty name.
 */
const withProject = (address: string, projectId?: string | null) =>
  withQuery(address, { project_id: projectId || undefined });

export const memoryCalls = {
  getMemory: (projectId?: string | null, opts?: CallOptions) =>
    get(withProject('/memory', projectId), memory, { ...opts, timeoutMs: SHORT_TIMEOUT_MS }),
  // Without a project id this addresses the memory of the account itself, so callers must not lose
  // the id on the way.
  clearMemory: (projectId?: string | null, opts?: CallOptions) =>
    retryOnce(() => remove(withProject('/memory', projectId), anything, opts)),
  /** Deletes a whole topic. */
  forgetMemoryFact: (topicId: string, projectId?: string | null, opts?: CallOptions) =>
    retryOnce(() => remove(withProject(path`/memory/topics/${topicId}`, projectId), anything, opts)),
  // Sends the finished title and text, so a repeated request writes the same content again.
  editMemoryTopic: (
    topicId: string,
    body: { title: string; text: string },
    projectId?: string | null,
    opts?: CallOptions,
  ) =>
    retryOnce(() =>
      put(withProject(path`/memory/topics/${topicId}`, projectId), body, orNull(memoryEntry), opts),
    ),
  // Not retried, unlike the direct edit: a second run of an instruction such as "make it shorter"
  // would work on text that is already revised. The long timeout stands after the spread and so
  // replaces one from the caller.
  reviseMemoryTopic: (topicId: string, instruction: string, projectId?: string | null, opts?: CallOptions) =>
    post(
      withProject(path`/memory/topics/${topicId}/revise`, projectId),
      { instruction },
      record({}, { changed: flag, topic: memoryEntry }),
      { ...opts, timeoutMs: REVISION_TIMEOUT_MS },
    ),
  setMemoryEnabled: (enabled: boolean, opts?: CallOptions) =>
    retryOnce(() => patch('/memory/settings', { enabled }, settings, opts)),
  setMemorySensitive: (sensitive: boolean, opts?: CallOptions) =>
    retryOnce(() => patch('/memory/settings', { sensitive }, settings, opts)),
  getGlobalInstructions: (opts?: CallOptions) => get('/memory/instructions', instructionsRecord, opts),
  setGlobalInstructions: (instructions: string, opts?: CallOptions) =>
    retryOnce(() => put('/memory/instructions', { instructions }, orNull(instructionsRecord), opts)),
};
