import { randomUUID } from 'node:crypto';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { iconOf } from '../works/pictures';
import { type MiniApp, newApp, type SavedApp } from './state';

/** As the apps of the product know it: on the web site itself. */
export const appAddress = ({ origins }: Service, { token }: Pick<MiniApp, 'token'>) =>
  `${origins.international}/api/apps/view/${token}/`;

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
  updated_at: app.updatedAt,
  opened_at: app.openedAt,
  origin_conversation_id: app.conversationId,
  ...lookOf(app),
});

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

/** What the assistant has built is new, or another state of what was there. */
export function putApp(service: Service, given: Parameters<typeof newApp>[0]): MiniApp {
  const { apps } = service.state.apps;
  const known = apps.find((one) => one.id === given.id);
  if (known) return Object.assign(known, { updatedAt: serverTime() });
  const app = newApp({ token: randomUUID(), ...given });
  apps.push(app);
  return app;
}
