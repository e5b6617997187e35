/*
 * Serves an account's own apps with their versions, the apps it has saved, and the preview
 * pictures. Handlers reach an app by `find`, which sees just the account's own, or by `withToken`,
 * which finds an app of any owner; both answer 404 if there is none. Changes go straight into the
 * shared `service.state`.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { deleteConversations } from '../chats/deleteConversations';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { drawPreview } from '../works/pictures';
import { appRecord, keepVersion, saveRecord } from './records';

/** The preview of this app fails at first: the client retries by itself. */
const SLOW_PREVIEW = 'Quiz evening';

export function appRoutes(service: Service) {
  // `state` is kept rather than its lists, because deleting assigns new arrays: a variable holding
  // `state.apps` would go on showing deleted apps.
  const { apps: state, chats } = service.state;
  const routes = new Hono<ApiEnv>();
  const own = (c: ApiContext) => {
    const account = signedIn(c);
    return state.apps.filter((one) => one.accountId === account.id);
  };
  // Someone else's app gets the same 404 as a missing one.
  const find = (c: ApiContext) =>
    own(c).find((one) => one.id === c.req.param('id')) ?? refuse(404, 'App not found');
  const withToken = (token: string | undefined) =>
    state.apps.find((one) => one.token === token) ?? refuse(404, 'App not found');

  routes.get('/apps', (c) => c.json(own(c).map((app) => appRecord(service, app))));

  // Must be registered before "/apps/:id": Hono tries routes in their order, and "saves" would be
  // taken for an id.
  routes.get('/apps/saves', (c) => {
    const account = signedIn(c);
    const saves = state.saves.filter((one) => one.accountId === account.id);
    return c.json(saves.flatMap((one) => saveRecord(service, one)));
  });

  routes.post('/apps/saves', async (c) => {
    const account = signedIn(c);
    // Takes the token out of a whole address. Without a match it stays undefined, which no app
    // has, so `withToken` answers 404.
    const [, token] = /\/api\/apps\/view\/([\w-]+)/.exec(textOf((await readBody(c)).url)) ?? [];
    const app = withToken(token);
    // Owners have the app in their own list, so nothing is saved for them.
    if (app.accountId === account.id) return c.json({ owned: true });
    if (app.visibility === 'private') return refuse(403, 'This app is private');
    // Saving twice adds nothing, and the first `savedAt` stays.
    const isKept = state.saves.some((one) => one.accountId === account.id && one.appId === app.id);
    if (!isKept)
      state.saves.push({ accountId: account.id, appId: app.id, savedAt: serverTime(), openedAt: null });
    return c.json({ owned: false });
  });

  routes.delete('/apps/saves/:token', (c) => {
    const account = signedIn(c);
    const app = withToken(c.req.param('token'));
    // An entry goes only if both the account and the app match. Removing an app that wasn't saved
    // succeeds as well.
    state.saves = state.saves.filter((one) => one.accountId !== account.id || one.appId !== app.id);
    return c.json({ success: true });
  });

  // Shared by all callers for as long as these routes exist: the first two requests for the
  // picture get a 503, and the third gets the picture.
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

  routes.get('/apps/:id/revisions', (c) => {
    const { versions, look } = find(c);
    // Only the last version can be current, and only while its heading and colour equal the
    // present look. The place is compared before the order is turned round.
    const records = versions.map(({ id, createdAt, note, heading, colour }, place) => ({
      id,
      created_at: createdAt,
      note,
      is_current: place === versions.length - 1 && heading === look.heading && colour === look.colour,
    }));
    // The newest comes first for the client. `map` made a new array, so reversing it leaves the
    // stored order alone.
    return c.json(records.reverse());
  });

  routes.post('/apps/:id/revisions/:revision/restore', (c) => {
    const app = find(c);
    const version =
      app.versions.find((one) => one.id === c.req.param('revision')) ?? refuse(404, 'Version not found');
    // Keeps the present look first, so that going back can be undone in the same way.
    keepVersion(app, 'Before going back');
    // Copies the two fields of a look, as the version also carries an id, a date and a note.
    app.look = { heading: version.heading, colour: version.colour };
    app.updatedAt = serverTime();
    return c.json({ success: true });
  });

  routes.get('/apps/:id', (c) => c.json(appRecord(service, find(c))));

  // Doesn't touch `updatedAt`, which would restart a running app.
  routes.put('/apps/:id/pin', async (c) => {
    // Anything other than `true` unpins the app, a missing field included.
    find(c).pinned = (await readBody(c)).pinned === true;
    return c.json({ success: true });
  });

  routes.delete('/apps/:id', (c) => {
    const app = find(c);
    // Saves by other accounts stay in the state; `saveRecord` skips them once the app is gone.
    state.apps = state.apps.filter((one) => one !== app);
    // The chat in which the app was built goes with it. An app without such a chat passes an empty
    // list.
    deleteConversations(
      service,
      chats.conversations.filter((one) => one.id === app.conversationId),
    );
    return c.json({ success: true });
  });

  return routes;
}
