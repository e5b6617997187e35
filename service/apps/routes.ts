import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse } from '../core/http';
import type { Service } from '../core/service';
import type { MiniApp } from './state';

const previewOf = (picture: string) =>
  `/api/img?url=${encodeURIComponent(`https://pictures.example.com/${picture}.jpg`)}`;

const appPage = (title: string) => `<!doctype html><meta name="viewport" content="width=device-width">
<title>${title}</title><style>body { font: 16px/1.6 sans-serif; margin: 16px }</style>
<h1>${title}</h1><p>High water at 6:12 and 18:40.`;

const record = (app: MiniApp) => ({
  id: app.id,
  app_url: `/api/apps/view/${app.id}/`,
  title: app.title,
  status: 'live',
  pinned: app.pinned,
  share_views: 0,
  preview_url: previewOf(app.picture),
  updated_at: app.updatedAt,
  opened_at: app.updatedAt,
  origin_conversation_id: app.conversationId,
});

export function appRoutes({ state: { apps: state } }: Service) {
  const routes = new Hono<ApiEnv>();
  const own = (c: ApiContext) => {
    const account = signedIn(c);
    return state.apps.filter((one) => one.accountId === account.id);
  };
  const find = (c: ApiContext) =>
    own(c).find((one) => one.id === c.req.param('id')) ?? refuse(404, 'App not found');

  routes.get('/apps', (c) => c.json(own(c).map(record)));

  routes.get('/apps/saves', (c) => {
    const account = signedIn(c);
    const saves = state.saves.filter((one) => one.accountId === account.id);
    return c.json(
      saves.map((one) => ({
        token: one.token,
        title: one.title,
        preview_url: previewOf(one.picture),
        updated_at: one.savedAt,
        last_opened_at: one.savedAt,
      })),
    );
  });

  routes.delete('/apps/saves/:token', (c) => {
    const account = signedIn(c);
    state.saves = state.saves.filter(
      (one) => one.accountId !== account.id || one.token !== c.req.param('token'),
    );
    return c.json({ success: true });
  });

  routes.get('/apps/generate-jobs', (c) => {
    signedIn(c);
    return c.json([]);
  });

  /** Whoever has the address may use the app. */
  routes.get('/apps/view/:token/', (c) => {
    const app = state.apps.find((one) => one.id === c.req.param('token')) ?? refuse(404, 'App not found');
    return c.html(appPage(app.title));
  });

  routes.get('/apps/:id', (c) => c.json(record(find(c))));

  routes.put('/apps/:id/pin', async (c) => {
    find(c).pinned = (await readBody(c)).pinned === true;
    return c.json({ success: true });
  });

  routes.delete('/apps/:id', (c) => {
    const app = find(c);
    state.apps = state.apps.filter((one) => one !== app);
    return c.json({ success: true });
  });

  return routes;
}
