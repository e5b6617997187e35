/*
 * Reads the state of app and file builds that run on the server, and cancels or dismisses them.
 * Each call makes one request and nothing here polls, so a caller that follows a build asks for
 * its status again until it reaches an end state. The three status calls share one reader, which
 * lets callers treat app and file builds alike.
 */
import { buildFile, buildStep } from '@/api/records/generatedFiles';
import { path } from '@/api/request/callPaths';
import { get, post, remove } from '@/api/request/calls';
import { anything, fields, id, list, type Read, record, text } from '@/lib/readers';

/**
 * The field names are those of the server's answers, which spell the id `job_id` here but `jobId`
 * in messages and active builds. Making them uniform would break the reading.
 */
const appGenJob = record(
  { job_id: id },
  {
    app_id: id,
    /** "running", "done" or "failed". */
    status: text,
    title: text,
    description: text,
    error: anything,
  },
);
export type AppGenJob = Read<typeof appGenJob>;

/**
 * Covers apps and files at once, so a caller has to check which result is there: `app` or `file`
 * with `file_id`. Code that waits for the end must test for the three end states, since a missing
 * status also counts as running.
 */
const buildStatus = record(
  {},
  {
    /** "done", "failed" or "cancelled"; anything else means that the build is running. */
    status: text,
    steps: list(buildStep),
    turn_cost: fields,
    reply: text,
    changed_files: list(anything),
    revision_id: id,
    file: buildFile,
    file_id: id,
    title: text,
    app: record({}, { app_url: text, title: text }),
    error: anything,
  },
);
export type BuildJobStatus = Read<typeof buildStatus>;

const buildMessage = record(
  {},
  {
    role: text,
    jobId: id,
    content: text,
    files: list(anything),
    steps: list(buildStep),
    revisionId: id,
    status: text,
  },
);
export type BuildMessage = Read<typeof buildMessage>;

const buildJob = record(
  { jobId: id },
  {
    status: text,
    conversationId: id,
    title: text,
    /** "chat": the build changes an existing app or file. */
    kind: text,
  },
);
export type BuildJob = Read<typeof buildJob>;
/**
 * Entries of `building` are passed on unread and have no useful type, whereas those of `done` are
 * read as jobs.
 */
const builds = record({}, { building: list(anything), done: list(buildJob) });
export type ActiveBuilds = Read<typeof builds>;

export const buildJobCalls = {
  listAppGenJobs: () => get('/apps/generate-jobs', list(appGenJob)),
  dismissAppGenJob: (jobId: string) => remove(path`/apps/generate-jobs/${jobId}`, anything),
  generateAppStatus: (jobId: string) => get(path`/apps/generate-status/${jobId}`, buildStatus),
  appChatStatus: (jobId: string) => get(path`/apps/chat-status/${jobId}`, buildStatus),
  fileBuildStatus: (jobId: string) => get(path`/files/build-status/${jobId}`, buildStatus),
  getAppChat: (appId: string) => get(path`/apps/${appId}/chat`, list(buildMessage)),
  // The answer says nothing typed about the build, so its status call has to show whether the
  // build ended as "cancelled". Apps and files have separate addresses, and the job id must go to
  // the matching one.
  cancelAppBuild: (jobId: string) => post(path`/apps/builds/${jobId}/cancel`, undefined, anything),
  cancelFileBuild: (jobId: string) => post(path`/files/builds/${jobId}/cancel`, undefined, anything),
  activeBuilds: () => get('/apps/active-builds', builds),
};
