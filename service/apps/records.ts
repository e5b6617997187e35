/*
 * Turns stored apps into the records that the client gets, and makes the changes to an app's look.
 * Addresses come from the token or, for a published app, from its slug. A change first puts the
 * present look aside with `keepVersion`, and then replaces it.
 */
import { randomUUID } from 'node:crypto';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { iconOf } from '../works/pictures';
import { type MiniApp, newApp, type SavedApp } from './state';

/** The address of an app on our own host, published or not. */
export const appAddress = ({ origins }: Service, { token }: Pick<MiniApp, 'token'>) =>
  `${origins.international}/api/apps/view/${token}/`;

/** The address of a published app: its own subdomain, or the usual address if the host is an IP address. */
export function siteAddress(service: Service, app: MiniApp): string | null {
  // Covers an app without a site as well as an unpublished one, so callers can take null to mean
  // "not published".
  if (!app.site?.publishedAt) return null;
  const { protocol, host, hostname } = new URL(service.origins.international);
  return hostname === 'localhost' ? `${protocol}//${app.site.slug}.${host}/` : appAddress(service, app);
}

/**
 * Shared by both kinds of record, so an app has the same picture and icon in either list.
 */
const lookOf = ({ id, token }: MiniApp) => ({ preview_url: `/api/apps/preview/${token}`, ...iconOf(id) });

export const appRecord = (service: Service, app: MiniApp) => ({
  id: app.id,
  token: app.token,
  app_url: appAddress(service, app),
  title: app.title,
  status: app.status,
  pinned: app.pinned,
  share_views: app.views,
  share_visibility: app.visibility,
  share_password_active: app.password !== null,
  site_url: siteAddress(service, app) ?? undefined,
  ...(app.hasDesk && { admin_panel: { label: 'Harbour desk', page: 'desk.html', view_key: 'desk' } }),
  updated_at: app.updatedAt,
  opened_at: app.openedAt,
  origin_conversation_id: app.conversationId,
  ...lookOf(app),
});

/**
 * Gives a list of one record or none, so that the caller's `flatMap` drops saves whose app has
 * been deleted.
 */
export function saveRecord(service: Service, { appId, savedAt, openedAt }: SavedApp) {
  const { state } = service;
  const app = state.apps.apps.find((one) => one.id === appId);
  if (!app) return [];
  const owner = state.account.accounts.find((one) => one.id === app.accountId);
  return [
    {
      token: app.token,
      app_id: app.id,
      app_url: appAddress(service, app),
      title: app.title,
      status: app.status,
      owner_name: owner?.name,
      age_rating: '4+',
      updated_at: savedAt,
      last_opened_at: openedAt,
      ...lookOf(app),
    },
  ];
}

const COLOURS = ['#8b4a5e', '#1f6f8b', '#4a8b5e', '#8b704a'] as const;

/** Saves the current state as a version first. */
export function changeApp(app: MiniApp, note: string) {
  // Has to come first, because it reads the look and the date that are overwritten below.
  keepVersion(app, note);
  // The version just kept is counted already. An app "Quiz" without versions has one now, so
  // `count` is 2: it becomes "Quiz 2" in COLOURS[2]. The remainder starts the colours again after
  // the fourth.
  const count = app.versions.length + 1;
  app.look = { heading: `${app.title} ${count}`, colour: COLOURS[count % COLOURS.length] ?? COLOURS[0] };
  app.updatedAt = serverTime();
}

export function keepVersion(app: MiniApp, note: string) {
  // The date is that of the look being put aside, not the moment of keeping it.
  app.versions.push({ id: randomUUID(), createdAt: app.updatedAt, note, ...app.look });
}

/** Creates an app, or changes the one with this id. */
export function putApp(service: Service, given: Parameters<typeof newApp>[0]): MiniApp {
  const { apps } = service.state.apps;
  const known = apps.find((one) => one.id === given.id);
  if (known) {
    // An existing app gets just a new look: the other given fields aren't applied.
    changeApp(known, 'Before the last change');
    return known;
  }
  // A token in `given` wins over the random one, which in turn replaces the token that `newApp`
  // would derive from the id.
  const app = newApp({ token: randomUUID(), ...given });
  apps.push(app);
  return app;
}
