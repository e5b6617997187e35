import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { deleteConversations } from '../chats/deleteConversations';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { drawPreview } from '../works/pictures';
import { appRecord, saveRecord } from './records';

/** Its picture can't be had at first: the app asks again by itself. */
const SLOW_PREVIEW = 'Quiz evening';

const appPage = (title: string) => `<!doctype html><meta name="viewport" content="width=device-width">
<title>${title}</title><style>body { font: 16px/1.6 sans-serif; margin: 16px }</style>
<h1>${title}</h1><p>High water at 6:12 and 18:40.`;

export function appRoutes(service: Service) {
  const { apps: state, chats } = service.state;
  const routes = new Hono<ApiEnv>();
  const own = (c: ApiContext) => {
    const account = signedIn(c);
    return state.apps.filter((one) => one.accountId === account.id);
  };
  const find = (c: ApiContext) =>
    own(c).find((one) => one.id === c.req.param('id')) ?? refuse(404, 'App not found');
  const withToken = (token: string | undefined) =>
    state.apps.find((one) => one.token === token) ?? refuse(404, 'App not found');

  routes.get('/apps', (c) => c.json(own(c).map((app) => appRecord(service, app))));

  routes.get('/apps/saves', (c) => {
    const account = signedIn(c);
    const saves = state.saves.filter((one) => one.accountId === account.id);
    return c.json(saves.flatMap((one) => saveRecord(service, one)));
  });

  routes.post('/apps/saves', async (c) => {
    const account = signedIn(c);
    const [, token] = /\/api\/apps\/view\/([\w-]+)/.exec(textOf((await readBody(c)).url)) ?? [];
    const app = withToken(token);
    if (app.accountId === account.id) return c.json({ owned: true });
    if (app.visibility === 'private') return refuse(403, 'This app is private');
    const isKept = state.saves.some((one) => one.accountId === account.id && one.appId === app.id);
    if (!isKept)
      state.saves.push({ accountId: account.id, appId: app.id, savedAt: serverTime(), openedAt: null });
    return c.json({ owned: false });
  });

  routes.delete('/apps/saves/:token', (c) => {
    const account = signedIn(c);
    const app = withToken(c.req.param('token'));
    state.saves = state.saves.filter((one) => one.accountId !== account.id || one.appId !== app.id);
    return c.json({ success: true });
  });

  let slowPreviews = 0;
  routes.get('/apps/preview/:token', async (c) => {
    const { id, title } = withToken(c.req.param('token'));
    if (title === SLOW_PREVIEW && slowPreviews < 2) {
      slowPreviews += 1;
      return refuse(503, 'The page is still being drawn');
    }
    const picture = await drawPreview(id, title);
    return c.body(new Uint8Array(picture), 200, { 'Content-Type': 'image/png' });
  });

  /** Whoever has the address may use the app. */
  routes.get('/apps/view/:token/', (c) => c.html(appPage(withToken(c.req.param('token')).title)));

  routes.get('/apps/:id', (c) => c.json(appRecord(service, find(c))));

  // Pinning is no change of the app: one that runs would start over.
  routes.put('/apps/:id/pin', async (c) => {
    find(c).pinned = (await readBody(c)).pinned === true;
    return c.json({ success: true });
  });

  routes.delete('/apps/:id', (c) => {
    const app = find(c);
    state.apps = state.apps.filter((one) => one !== app);
    deleteConversations(
      service,
      chats.conversations.filter((one) => one.id === app.conversationId),
    );
    return c.json({ success: true });
  });

  return routes;
}
