/*
 * Manages the user's own mini apps, their revisions and public sites, and the shared apps of
 * others. Own apps are addressed by app id. Shared apps are opened, saved, reported and blocked by
 * URL, while a saved one is removed by its token. Calls that change a site return its whole state,
 * so callers can replace what they hold without loading it again.
 */
import type { ReportDraft } from '@/api/records/reports';
import { withShareError } from '@/api/request/apiError';
import { path, withQuery } from '@/api/request/callPaths';
import { get, post, put, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import {
  anything,
  flag,
  id,
  list,
  nameText,
  nothing,
  number,
  oneOf,
  type Read,
  record,
  text,
} from '@/lib/readers';
import { sendReport } from '../people/sendReport';

/**
 * Spread into both myApp and appSave, so a change here alters the two types together.
 */
const appearance = { preview_url: text, icon_url: text, icon_bg: text };

const shareView = record({ key: text }, { page: text, label: text, role: text });
export type AppShareView = Read<typeof shareView>;

const myApp = record(
  { id },
  {
    title: nameText,
    app_url: text,
    token: text,
    status: text,
    pinned: flag,
    share_views: list(shareView),
    share_visibility: text,
    share_password_active: flag,
    site_url: text,
    updated_at: text,
    opened_at: text,
    origin_conversation_id: id,
    admin_panel: record({}, { label: text, page: text, view_key: text }),
    ...appearance,
  },
);
export type MyApp = Read<typeof myApp>;

const revision = record({ id }, { created_at: text, note: text, is_current: flag });
export type AppRevision = Read<typeof revision>;

/**
 * Read by getAppSite and by publishing, unpublishing and changing the slug alike. `slug` is empty
 * until one is chosen, and `suggested_slug` is a separate field, so the two shouldn't be merged.
 */
const site = record(
  {},
  {
    title: nameText,
    /** The first part of the site's host name; empty until one is chosen. */
    slug: text,
    suggested_slug: text,
    domain: text,
    host: text,
    url: text,
    published: flag,
    published_at: text,
    dns_ready: flag,
    visibility: text,
    password_active: flag,
  },
);
export type AppSite = Read<typeof site>;

/**
 * Used at three levels: for the whole period, for a day and for a row of a ranking.
 */
const visits = { visitors: number, pageviews: number };
const day = record({ date: text }, visits);
export type AppSiteDay = Read<typeof day>;
/**
 * One row type serves five lists, so what `key` names depends on the list: a page in top_pages, a
 * country in countries.
 */
const statRow = record({ key: text }, visits);
export type AppSiteStatRow = Read<typeof statRow>;
const analytics = record(
  {},
  {
    ...visits,
    series: list(day),
    top_pages: list(statRow),
    sources: list(statRow),
    devices: list(statRow),
    countries: list(statRow),
    referrers: list(statRow),
  },
);
export type AppSiteAnalytics = Read<typeof analytics>;

const openReply = record(
  {},
  {
    owned: flag,
    runtime: record(
      {},
      { display: oneOf('standard', 'immersive'), orientation: oneOf('portrait', 'landscape', 'any') },
    ),
    app_url: text,
    launch_url: text,
    /** Opening this address also gives the user access to the app. */
    access_url: text,
    site_url: text,
    site_access_url: text,
    site_launch_url: text,
  },
);
export type OpenSharedAppReply = Read<typeof openReply>;

/**
 * `token` identifies the save and is what removeAppSave needs; `app_id` can't take its place.
 */
const appSave = record(
  { token: text },
  {
    title: nameText,
    app_id: id,
    app_url: text,
    status: text,
    updated_at: text,
    last_opened_at: text,
    owner_name: nameText,
    age_rating: text,
    ...appearance,
  },
);
export type AppSave = Read<typeof appSave>;

/**
 * Passed to the two calls that load a site and its analytics. The others set no timeout of their
 * own.
 */
const shortTimeout = { timeoutMs: SHORT_TIMEOUT_MS };

export const miniAppCalls = {
  listMyApps: () => get('/apps', list(myApp)),
  getMyApp: (appId: string) => get(path`/apps/${appId}`, myApp),
  deleteApp: (appId: string) => remove(path`/apps/${appId}`, nothing),
  // Sends the wanted state, not a toggle, so repeating the request after a lost answer can't flip
  // the pin back.
  setAppPinned: (appId: string, pinned: boolean) =>
    retryOnce(() => put(path`/apps/${appId}/pin`, { pinned }, nothing)),
  /** Newest first. */
  listAppRevisions: (appId: string) => get(path`/apps/${appId}/revisions`, list(revision)),
  restoreAppRevision: (appId: string, revisionId: string) =>
    post(path`/apps/${appId}/revisions/${revisionId}/restore`, undefined, nothing),

  getAppSite: (appId: string) => get(path`/apps/${appId}/site`, site, shortTimeout),
  // An empty or null slug becomes undefined, so no slug is chosen by this call. setAppSiteSlug, in
  // contrast, sends its argument as it is.
  publishAppSite: (appId: string, slug?: string | null) =>
    post(path`/apps/${appId}/site/publish`, { slug: slug || undefined }, site),
  unpublishAppSite: (appId: string) => post(path`/apps/${appId}/site/unpublish`, {}, site),
  setAppSiteSlug: (appId: string, slug: string) => put(path`/apps/${appId}/site`, { slug }, site),
  // Covers 30 days unless the caller passes another number.
  getAppAnalytics: (appId: string, days = 30) =>
    get(withQuery(path`/apps/${appId}/analytics`, { days }), analytics, shortTimeout),

  // An empty password is sent as null, the same as none. Errors are converted by withShareError
  // and thrown again, so the promise still rejects and callers can tell the user why the app
  // didn't open.
  openSharedApp: (url: string, password: string | null = null): Promise<OpenSharedAppReply> =>
    post('/apps/open', { url, password: password || null }, openReply).catch((error: unknown) => {
      throw withShareError(error);
    }),
  listAppSaves: () => get('/apps/saves', list(appSave)),
  // The reply holds `owned` but no token, so a caller that wants to undo the save must first find
  // its token with listAppSaves.
  saveSharedApp: (url: string) => post('/apps/saves', { url }, record({}, { owned: flag })),
  removeAppSave: (token: string) => remove(path`/apps/saves/${token}`, anything),
  // Hands over to sendReport, which gets the URL as the subject and the draft separately.
  reportSharedApp: (url: string, report: ReportDraft) =>
    sendReport('/apps/moderation/report', { url }, report),
  // `scope` decides whether the block covers this one app or its creator, although the URL of an
  // app is given in both cases.
  blockSharedApp: (url: string, scope: 'app' | 'creator') =>
    post('/apps/moderation/block', { url, scope }, anything),
};
