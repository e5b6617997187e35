import { type Context, Hono } from 'hono';
import { ANNA } from '../account/seededAccounts';
import { accountOfToken } from '../account/sessions';
import { signedIn } from '../account/signedIn';
import { sendJpeg } from '../computers/live/sendJpeg';
import { streamPicture } from '../computers/live/streamPicture';
import { isLent, reachableCloud } from '../computers/reach';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { controlSocket } from './controlSocket';
import { takeInput } from './takeInput';

const NOT_ALLOWED = 1008;
const LONGEST_SIDE = 4096;

export function browserRoutes({ state, browsers, replies, upgradeWebSocket }: Service) {
  const routes = new Hono<ApiEnv>();

  const ownerOf = (c: ApiContext) =>
    reachableCloud(state, signedIn(c), c.req.query('app')) ?? refuse(403, 'Not shared');
  const browserOf = (c: ApiContext) => browsers.of(ownerOf(c), c.req.query('app'));
  const bySocket = (c: Context) => {
    const account = accountOfToken(state.account, c.req.query('token') ?? '');
    const owner = reachableCloud(state, account, c.req.query('app'));
    return owner ? browsers.of(owner, c.req.query('app')) : null;
  };

  routes.get('/browser/frame', (c) => {
    const browser = browserOf(c);
    const app = c.req.query('app') ?? '';
    // For small apps no reply would wake the browser.
    if (c.req.query('prepare') === '1' || (app && !isLent(app))) browser.wake();
    return c.json(browser.state());
  });

  routes.post('/browser/input', async (c) => {
    const { events } = await readBody(c);
    return c.json(takeInput(browsers, browserOf(c), events));
  });

  routes.post('/browser/control', async (c) => {
    const { on, handback } = await readBody(c);
    const browser = browserOf(c);
    const accepted = browsers.line.acceptsInput;
    browser.setControlled(on === true && accepted);
    if (handback !== true) return c.json({ accepted });
    const request = browser.endHandoff();
    const resumed = request !== null && replies.all().some((turn) => turn.answer(request, 'done'));
    return c.json({ accepted, resumed, asked: !resumed });
  });

  routes.post('/browser/viewport', async (c) => {
    const { width, height } = await readBody(c);
    const browser = browserOf(c);
    if (typeof width !== 'number' || typeof height !== 'number' || !(width > 0 && height > 0))
      return refuse(422, 'No size');
    const side = (length: number) => Math.min(LONGEST_SIDE, Math.max(1, Math.round(length)));
    browser.setSize({ width: side(width), height: side(height) });
    return c.json(browser.state());
  });

  routes.post('/browser/open', async (c) => {
    const browser = browserOf(c);
    browser.open(textOf((await readBody(c)).url));
    return c.json(browser.state());
  });

  routes.post('/browser/tab', async (c) => {
    const { op, id, url } = await readBody(c);
    const browser = browserOf(c);
    if (op === 'new') browser.newTab(textOf(url));
    else if (op === 'activate') browser.showTab(textOf(id));
    else if (op === 'close') browser.closeTab(textOf(id));
    else refuse(422, 'Unknown operation');
    return c.json(browser.state());
  });

  routes.post('/browser/handoff/complete', async (c) => {
    const { request_id } = await readBody(c);
    const browser = browserOf(c);
    if (browser.state().handoff_id === request_id) {
      browser.endHandoff();
      for (const turn of replies.all()) turn.answer(textOf(request_id), 'done');
    }
    return c.json(browser.state());
  });

  routes.post('/browser/handoff/dismiss', async (c) => {
    const browser = browserOf(c);
    browser.putHandoffAway(textOf((await readBody(c)).request_id));
    return c.json(browser.state());
  });

  routes.get(
    '/browser/stream/control',
    upgradeWebSocket((c) => controlSocket(browsers, bySocket(c))),
  );

  routes.get(
    '/browser/stream',
    upgradeWebSocket((c) => {
      const browser = bySocket(c);
      const account = accountOfToken(state.account, c.req.query('token') ?? '');
      const isStillLent = () => reachableCloud(state, account, c.req.query('app')) !== null;
      const stream = streamPicture({
        picture: () => browser?.picture() ?? refuse(404, 'No such browser'),
        metadata: () => browser?.size() ?? {},
        isActive: () => browser !== null && browser.isAwake() && isStillLent(),
        waitsForAck: c.req.query('ack') === '1',
      });
      return {
        onOpen(_, socket) {
          if (browser) stream.start(socket);
          else socket.close(NOT_ALLOWED, 'No such browser');
        },
        onMessage: ({ data }) => stream.takeMessage(data),
        onClose: stream.stop,
      };
    }),
  );

  routes.get('/browser/stream/frame.jpg', async (c) => {
    const browser = browserOf(c);
    if (!browser.isAwake() && c.req.query('kept') !== '1') refuse(404, 'The browser sleeps');
    return sendJpeg(c, await browser.picture().jpeg());
  });
  return routes;
}

export function browserSwitches({ browsers }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/browser', async (c) => {
    const { ready, pings, accepts, cut } = await readBody(c);
    const { line } = browsers;
    if (typeof ready === 'boolean') line.getsReady = ready;
    if (typeof pings === 'boolean') line.answersPings = pings;
    if (typeof accepts === 'boolean') line.acceptsInput = accepts;
    if (cut === true) browsers.cutSockets();
    return c.json({ success: true });
  });

  routes.get('/browser', (c) => {
    const browser = browsers.of(ANNA);
    return c.json({ ...browser.state(), texts: browser.texts() });
  });
  return routes;
}
