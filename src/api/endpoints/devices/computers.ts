/*
 * Reads the state of the cloud computer and the linked devices, browses and searches files, and
 * changes devices and the computers a chat may use. Readers are shared where replies overlap:
 * `localDevice` serves both lists of devices, and `folderEntry` serves folders as well as search
 * results. File addresses pass through `computerFilePath`, `url` and `mediaUrl` in that order,
 * without a request. Failed requests reject, except in `deviceScreen`, where `replyForError` turns
 * an `ApiError` into an ordinary reply.
 */
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { url } from '@/api/origins/apiAddress';
import { botAuthor } from '@/api/records/bot';
import { ApiError } from '@/api/request/apiError';
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, patch, post, put, remove } from '@/api/request/calls';
import { isRecord } from '@/lib/isRecord';
import {
  anything,
  either,
  fields,
  flag,
  id,
  list,
  number,
  oneOf,
  orNull,
  type Read,
  record,
  text,
} from '@/lib/readers';
import { computerFilePath } from './computerFilePath';

/**
 * Only a default: `connectLocalDevice` spreads its options after it, so a caller can set another
 * timeout.
 */
const WAKE_TIMEOUT_MS = 12_000;

const localDevice = record(
  { device_id: id },
  {
    name: text,
    online: flag,
    /** The computer has no screen. */
    headless: flag,
    platform: text,
    /** Seconds since 1970. */
    last_seen: number,
    /** `state`: whether this device may control the computer. `hold`: whether press-and-hold works there. */
    control: record({}, { state: text, hold: flag }),
  },
);
export type LocalDevice = Read<typeof localDevice>;

/** The linked computers that a chat may use. Missing until the user has chosen. */
const allowedComputers = either(oneOf('all'), list(id));
/**
 * Plain fields rather than a reader, because they are a whole reply in `conversationComputers` but
 * only a part of `localDevices`. An empty `allowed` list is a choice and must not be treated like
 * a missing one.
 */
export const computerChoice = { allowed: allowedComputers, cloud: flag };

const conversationComputers = record({}, computerChoice);
export type ConversationComputers = Read<typeof conversationComputers>;

const localDevices = record({}, { devices: list(localDevice), ...computerChoice });
export type LocalDevicesReply = Read<typeof localDevices>;

const loggedInSite = record({ domain: text }, { last_used: text });
export type LoggedInSite = Read<typeof loggedInSite>;

const folderEntry = record(
  { path: text },
  {
    name: text,
    title: text,
    dir: flag,
    size: number,
    modified: text,
    items: number,
    temporary: flag,
  },
);

export type ComputerEntry = Read<typeof folderEntry>;

const cloudComputer = record(
  {},
  {
    state: oneOf('off', 'idle', 'working'),
    active: record({}, { kind: text, bot: botAuthor, conversation_id: id }),
    interaction: record({}, { handoff_requested: flag }),
    current_url: text,
    tabs: list(fields),
    logged_in: list(loggedInSite),
    started_at: text,
    /** `partial`: the server stopped counting early, so the numbers are too low. */
    storage: record({}, { bytes: number, partial: flag, files: number }),
    files: list(anything),
    /** Seconds without use. */
    sleeps_after: number,
  },
);
export type CloudComputer = Read<typeof cloudComputer>;

const computers = record({}, { devices: list(localDevice), cloud: cloudComputer });
export type ComputerState = Read<typeof computers>;

/**
 * Code that adds later pages to the first must keep `recent`, `hidden` and the fields after them
 * from the first reply; replacing the whole object would lose them.
 */
const folderPage = record(
  {},
  {
    offset: number,
    entries: list(folderEntry),
    total: number,
    /** This field and the following ones are only sent with the first page. */
    recent: list(folderEntry),
    hidden: record({}, { count: number, size: number }),
    root: text,
    title: text,
    max_open_bytes: number,
  },
);
export type FolderPage = Read<typeof folderPage>;

const foundFiles = record({}, { query: text, entries: list(folderEntry), more: flag });

/**
 * Describes successes and failures alike, which is why no field is required. `replyForError`
 * builds the same shape for requests that failed.
 */
const screenReply = record(
  {},
  {
    ok: flag,
    control_session_id: text,
    width: number,
    height: number,
    image: text,
    code: text,
    status: number,
    error: text,
  },
);
export type DeviceScreenReply = Read<typeof screenReply>;

/**
 * Lets callers of `deviceScreen` handle a refused request like any other reply, by looking at
 * `ok`. An `ApiError` with status 409 and the body `{ error: 'busy' }` becomes `ok: false`,
 * `error: 'busy'`, `status: 409`; without a readable `error` in the body, the message of the
 * exception is used.
 */
function replyForError(error: unknown): DeviceScreenReply {
  // Other exceptions are thrown again, so the promise of `deviceScreen` can still reject and
  // callers need a handler for that too.
  if (!(error instanceof ApiError)) throw error;
  const body = isRecord(error.responseBody) ? error.responseBody : {};
  return {
    ok: false,
    error: text(body.error) ?? error.message,
    code: error.code ?? undefined,
    status: error.status,
  };
}

type Signal = AbortSignal | null;

export const computerCalls = {
  getComputer: (signal?: Signal) => get('/computer', computers, { signal }),
  // `offset` counts from 0, and leaving it out asks for the first page.
  getComputerFolder: (folder: string, sort: string, offset = 0, signal?: Signal) =>
    get(withQuery('/computer/folder', { path: folder, sort, offset }), folderPage, { signal }),
  searchComputerFiles: (query: string, signal?: Signal) =>
    get(withQuery('/computer/search', { q: query }), foundFiles, { signal }),
  /**
   * `cacheVersion` must change with the file, so that caches fetch the new version. Fails if the path leads
   * out of the work folder.
   */
  computerFileUrl: (file: string, cacheVersion?: string, thumbWidth?: number) =>
    mediaUrl(
      url(
        withQuery(computerFilePath(file), {
          as: thumbWidth ? 'image-thumb-v1' : undefined,
          w: thumbWidth,
          _cache_v: cacheVersion || undefined,
        }),
      ),
    ),
  logoutComputerSite: (domain: string) => post('/computer/logout', { domain }, anything),
  // The confirmation is sent without asking anybody, so a question to the user has to come before
  // this call.
  resetComputer: () => post('/computer/reset', { confirm: true }, anything),
  getSshEmbedToken: () => post('/ssh-gateway/embed-token', undefined, record({ token: text })),

  // `includeOffline` is taken out of the options because it belongs in the query; only the rest
  // goes to `get`. False is treated like a missing value.
  listLocalDevices: ({ includeOffline, ...opts }: CallOptions & { includeOffline?: boolean } = {}) =>
    get(
      withQuery('/session/local-devices', { include_offline: includeOffline || undefined }),
      localDevices,
      opts,
    ),
  // Null means that the reply could not be read, not that the renaming was refused: a refused
  // request rejects.
  renameLocalDevice: (deviceId: string, name: string, opts?: CallOptions) =>
    patch(path`/session/local-devices/${deviceId}`, { name }, orNull(record({}, { name: text })), opts),
  removeLocalDevice: (deviceId: string, opts?: CallOptions) =>
    remove(path`/session/local-devices/${deviceId}`, anything, opts),
  connectLocalDevice: (deviceId: string, opts?: CallOptions) =>
    post(path`/session/local-devices/${deviceId}/connect`, undefined, record({}, { ok: flag, code: text }), {
      timeoutMs: WAKE_TIMEOUT_MS,
      ...opts,
    }),
  /** `app` names a computer that somebody else shares with the chat. */
  deviceScreen: (deviceId: string, action: object, signal?: Signal, app = ''): Promise<DeviceScreenReply> =>
    post(
      withQuery(path`/session/local-devices/${deviceId}/screen`, { app: app || undefined }),
      action,
      screenReply,
      { signal },
    ).catch(replyForError),
  answerLocalConfirm: (confirmId: string, decision: 'once' | 'always' | 'deny') =>
    post('/session/local-tools/confirm/answer', { confirm_id: confirmId, decision }, anything),

  getConversationComputers: (conversationId: string) =>
    get(path`/conversations/${conversationId}/computers`, conversationComputers),
  // `cloud` uses `??`, so false is sent as a choice, while null becomes undefined and expresses
  // none. `chatOnly` uses `||`, so its false becomes undefined. With 'all' and false, the body has
  // `allowed: 'all'` and `cloud: false`, and `chat_only` is undefined.
  setConversationComputers: (
    conversationId: string,
    allowedDevices: ConversationComputers['allowed'],
    cloud?: boolean | null,
    chatOnly = false,
  ) =>
    put(
      path`/conversations/${conversationId}/computers`,
      { allowed: allowedDevices, cloud: cloud ?? undefined, chat_only: chatOnly || undefined },
      anything,
    ),
};
