/*
 * Holds the calls that watch and steer a remote browser, together with the readers for their
 * replies. `browserFrame` asks for the state, and input, opening, resizing and tab calls answer
 * with the same `BrowserState`, so one handler can process them all. Most steering calls put `app`
 * and `chat` into the address through `browserAppQuery`, while `browserFrame` builds its own
 * query. Teaching, login requests, saved logins and autofill are separate groups that take
 * neither. Nothing is stored here: callers keep the last `seq` and the ids they need.
 */
import { browserAppQuery } from '@/api/addresses/liveFrames';
import { browserLoginRequest } from '@/api/records/browserRequest';
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, post, put, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import {
  anything,
  either,
  flag,
  id,
  list,
  member,
  nameText,
  number,
  orNull,
  otherwise,
  type Read,
  record,
  text,
} from '@/lib/readers';

/**
 * The time for which the server holds a `browserFrame` request counts too, so `wait` has to stay
 * below this.
 */
const STATE_TIMEOUT_MS = 8000;
const CONTROL_TIMEOUT_MS = 15_000;

/** The user shows the assistant how something is done in the browser, and gets a skill for it. */
export const readBrowserTeach = record(
  {},
  {
    id,
    /** "recording", "drafting", "completed", "cancelled" or "failed". */
    status: text,
  },
);
export type BrowserTeach = Read<typeof readBrowserTeach>;

/**
 * No field is required, so even an empty object is a valid state. Callers must treat each field as
 * possibly missing.
 */
export const browserState = record(
  {},
  {
    active: flag,
    /** Increases with each change. */
    seq: number,
    error: anything,
    url: text,
    width: number,
    height: number,
    tabs: list(record({ id }, { url: text, title: text, active: flag })),
    /** Areas of the page that react to dragging: left, top, width, height. */
    drag_areas: list(list(number)),
    editable_focused: flag,
    handoff_id: id,
    handoff_requested: flag,
    handoff_pending: flag,
    reason: nameText,
    teach: readBrowserTeach,
    accepted: flag,
  },
);
export type BrowserState = Read<typeof browserState>;

const controlReply = record({}, { accepted: flag, resumed: flag, asked: flag });
export type BrowserControlReply = Read<typeof controlReply>;

/** Positions are in pixels of the page. `ms` comes from a monotonic clock. */
export type BrowserInputEvent = { readonly ms?: number } & (
  | { readonly t: 'click'; readonly x: number; readonly y: number; readonly hold?: number }
  | { readonly t: 'down' | 'move' | 'up'; readonly x: number; readonly y: number }
  | { readonly t: 'wheel'; readonly x: number; readonly y: number; readonly dx: number; readonly dy: number }
  | { readonly t: 'key'; readonly key: 'Backspace' | 'Enter' }
  | { readonly t: 'text'; readonly text: string }
);

/**
 * Sent unchanged as the body by `answerBrowserLogin`. No tag tells the four shapes apart, only
 * their field names, so renaming a field changes what the server receives.
 */
export type BrowserLoginAnswer =
  | { values: Readonly<Record<string, string>> }
  | { action: 'fill' | 'manual' | 'skip' }
  | { username: string; password: string; remember: boolean }
  | { code: string };

const savedLogin = record({ id }, { host: text, origin: text, username: text, last_used_at: text });
export type SavedBrowserLogin = Read<typeof savedLogin>;
const savedLogins = record({}, { enabled: flag, items: list(savedLogin) });

/**
 * Plain fields rather than a reader, so that cards and bank accounts can both spread them and add
 * their own.
 */
const savedEntry = { id, label: text, last4: text, default: flag, sites: list(anything) };
const card = record({}, { ...savedEntry, brand: text, exp: text });
const bank = record({}, { ...savedEntry, name: text });
const autofill = record(
  {},
  {
    enabled: flag,
    cards: list(card),
    banks: list(bank),
    /** Older servers keep a single card and bank account. */
    card,
    bank,
    contact: list(record({}, { value: text })),
    max: either(number, text),
  },
);
export type BrowserAutofill = Read<typeof autofill>;
export type AutofillPart = 'card' | 'bank' | 'contact';
export type AutofillEntry = { id?: string; label?: string; default?: boolean };

type BrowserFrameOptions = {
  chat?: string;
  /** Only with `chat`: asks for the chat's own browser instead of the account's. */
  own?: boolean;
  /** Only with `chat`: wakes its browser if it sleeps. */
  prepare?: boolean;
  app?: string;
};
/**
 * False and undefined both become undefined, so an explicit no looks the same as no choice; a 0 is
 * never produced.
 */
const numberFlag = (wanted: boolean | undefined) => (wanted ? 1 : undefined);

/** `app` and `chat` select the browser of an app or chat. If both are empty, the account's own browser is used. */
export const cloudBrowserCalls = {
  /**
   * The browser's state, without a picture. `after` is the `seq` of the last known state; `wait` is how long the
   * server may wait for a newer one.
   */
  browserFrame(
    after: number,
    wait: number,
    signal?: AbortSignal | null,
    { chat, own, prepare, app }: BrowserFrameOptions = {},
  ): Promise<BrowserState> {
    // Spreading an empty or missing `chat` adds nothing, so `own` and `prepare` disappear with it:
    // `{ own: true }` without a chat still asks for the account's browser.
    const query = {
      after,
      wait,
      include_frame: false,
      ...(chat && { chat, own: numberFlag(own), prepare: numberFlag(prepare) }),
      app: app || undefined,
    };
    return get(withQuery('/browser/frame', query), browserState, { signal, timeoutMs: STATE_TIMEOUT_MS });
  },
  // The events go out together in the order of the array. Unlike opening, resizing or tab calls,
  // this one has no `orNull` around its reader, so its result type has no null.
  browserInput: (events: readonly BrowserInputEvent[], app = '', chat = '') =>
    post(`/browser/input${browserAppQuery(app, chat)}`, { events }, browserState),
  // Here `chat` travels in the body, and only `app` is in the address. `handback` counts only when
  // control is given up: with `hasControl` false and `handback` true the body has `handback:
  // true`, but with both true it is undefined.
  browserControl: (
    hasControl: boolean,
    { app = '', chat = '', handback = false }: { app?: string; chat?: string; handback?: boolean } = {},
  ) =>
    post(
      `/browser/control${browserAppQuery(app)}`,
      { on: hasControl, chat, handback: (handback && !hasControl) || undefined },
      controlReply,
      { timeoutMs: CONTROL_TIMEOUT_MS },
    ),
  // Like `browserCompleteHandoff`, this takes no `chat`: the request id and `app` are all that is
  // sent.
  browserDismissHandoff: (requestId: string, app = '') =>
    post(`/browser/handoff/dismiss${browserAppQuery(app)}`, { request_id: requestId }, orNull(browserState)),
  browserCompleteHandoff: (requestId: string, app = '') =>
    post(`/browser/handoff/complete${browserAppQuery(app)}`, { request_id: requestId }, orNull(browserState)),
  browserOpen: (url: string, app = '', chat = '') =>
    post(`/browser/open${browserAppQuery(app, chat)}`, { url }, orNull(browserState)),
  browserViewport: (width: number, height: number, dpr = 1, app = '', chat = '') =>
    post(`/browser/viewport${browserAppQuery(app, chat)}`, { width, height, dpr }, orNull(browserState)),
  // The body has all three fields for every `op`, with '' for those that aren't given. The
  // parameter `id` hides the reader of the same name inside this function.
  browserTab: (op: 'new' | 'activate' | 'close', id = '', url = '', app = '', chat = '') =>
    post(`/browser/tab${browserAppQuery(app, chat)}`, { op, id, url }, orNull(browserState)),

  browserTeachState: (sessionId?: string | null) =>
    get(
      withQuery('/browser/teach', { session_id: sessionId || undefined }),
      record({}, { teach: readBrowserTeach }),
    ),
  // The reply may hold the teaching state under `teach` or be that state itself. The wrapped form
  // is listed first because `readBrowserTeach` requires no field and could accept the wrapper as
  // an empty state.
  browserTeachStop: (sessionId?: string | null, cancel = false) =>
    post(
      '/browser/teach/stop',
      { session_id: sessionId || undefined, cancel },
      orNull(either(member('teach', readBrowserTeach), readBrowserTeach)),
    ),

  // The timeout comes after `...opts`, so it replaces one given by the caller, while the other
  // options pass through. The same order is used in `listBrowserLogins` and `getBrowserAutofill`.
  pendingBrowserLogin: (conversationId: string, opts?: CallOptions) =>
    get(
      withQuery('/browser/login-requests/pending', { conversation_id: conversationId, cards: 2 }),
      orNull(member('request', browserLoginRequest)),
      { ...opts, timeoutMs: SHORT_TIMEOUT_MS },
    ),
  answerBrowserLogin: (requestId: string, body: BrowserLoginAnswer) =>
    post(path`/browser/login-requests/${requestId}`, body, record({}, { status: text })),

  listBrowserLogins: async (opts?: CallOptions) => {
    const answer = await get('/browser/logins', otherwise(savedLogins, {}), {
      ...opts,
      timeoutMs: SHORT_TIMEOUT_MS,
    });
    // Only an explicit false counts as switched off. An unreadable reply is read as `{}` and
    // therefore gives `enabled: true` with no items, whereas a failed request still rejects.
    return { enabled: answer.enabled !== false, items: answer.items ?? [] };
  },
  updateBrowserLogin: (loginId: string, body: { username?: string; password?: string }, opts?: CallOptions) =>
    put(path`/browser/logins/${loginId}`, body, anything, opts),
  deleteBrowserLogin: (loginId: string, opts?: CallOptions) =>
    remove(path`/browser/logins/${loginId}`, anything, opts),

  getBrowserAutofill: (opts?: CallOptions) =>
    get('/browser/autofill', autofill, { ...opts, timeoutMs: SHORT_TIMEOUT_MS }),
  // `extra` is spread into the top level of the body, beside `part` and `values`, so a field added
  // to `AutofillEntry` must not use either of those names.
  saveBrowserAutofill: (
    part: AutofillPart,
    values: Readonly<Record<string, string>>,
    opts?: CallOptions,
    extra: AutofillEntry = {},
  ) => put('/browser/autofill', { part, values, ...extra }, anything, opts),
  // `id` comes after `opts`, so a caller that has an id but no options must pass undefined in
  // between. Without an id, the request names only the part.
  forgetBrowserAutofill: (part: AutofillPart, opts?: CallOptions, id = '') =>
    remove(withQuery('/browser/autofill', { part, id: id || undefined }), anything, opts),
};
