/*
 * Streams a computer's picture over a socket, serves it as a single JPEG and passes control
 * requests to controlScreen. The second group of routes changes the same live computers, which
 * both groups get from desktops.of, so an open stream shows a switched setting with its next beat.
 * Access goes through reachableDevice, which covers the caller's own computers and those lent in a
 * shared chat.
 */
import { type Context, Hono } from 'hono';
import { accountOfToken } from '../../account/sessions';
import { signedIn } from '../../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../../core/http';
import type { Service } from '../../core/service';
import { reachableDevice } from '../reach';
import { controlScreen, endLease } from './screenControl';
import { sendJpeg } from './sendJpeg';
import { streamPicture } from './streamPicture';

const NOT_ALLOWED = 1008;
const GONE = 1001;

export function livePictureRoutes({ state, desktops, upgradeWebSocket }: Service) {
  const routes = new Hono<ApiEnv>();
  // A browser can't set headers on a WebSocket, so the token comes in the query.
  const bySocket = (c: Context) => accountOfToken(state.account, c.req.query('token') ?? '');

  routes.get(
    '/session/local-devices/:id/stream',
    upgradeWebSocket((c) => {
      const account = bySocket(c);
      const id = c.req.param('id') ?? '';
      const computer = desktops.of(id);
      const { desktop } = computer;
      // Looked up afresh on each call, so an open stream notices when the computer goes offline,
      // is removed or is no longer lent to the account.
      const isOnline = () => reachableDevice(state, account, id, c.req.query('app'))?.online === true;
      const stream = streamPicture({
        picture: () => desktop.picture,
        // Spreading false adds nothing, so failed and stopped appear only while their condition
        // holds.
        metadata: () => ({
          ...desktop.pictureSize(),
          ...(!computer.mayRecord && { failed: 'screen_permission' }),
          ...(!computer.isShared && { stopped: true }),
        }),
        // A silent computer keeps its socket open but sends nothing.
        isActive: () => !computer.isSilent,
      });
      let watch: NodeJS.Timeout | undefined;
      return {
        onOpen(_, socket) {
          if (!isOnline()) return socket.close(NOT_ALLOWED, 'No such computer');
          // Must come before the start, whose first beat would otherwise report the computer as
          // stopped.
          if (c.req.query('resume') === '1') computer.isShared = true;
          stream.start(socket);
          // The stream itself doesn't look at the online state, so this check closes the socket
          // within about half a second.
          watch = setInterval(() => {
            if (!isOnline()) socket.close(GONE, 'Offline');
          }, 500);
        },
        onMessage: ({ data }) => stream.takeMessage(data),
        // Also runs after a refused opening, when watch is still undefined; clearInterval ignores
        // that.
        onClose() {
          clearInterval(watch);
          stream.stop();
        },
      };
    }),
  );

  routes.get('/session/local-devices/:id/stream/frame.jpg', async (c) => {
    const { app } = c.req.query();
    const device =
      reachableDevice(state, signedIn(c), c.req.param('id'), app) ?? refuse(404, 'Computer not found');
    const { desktop, isShared, isSilent } = desktops.of(device.id);
    // The device exists but has no picture to give now, hence 503 and not 404.
    if (!device.online || !isShared || isSilent) refuse(503, 'No picture');
    return sendJpeg(c, await desktop.picture.jpeg());
  });

  routes.post('/session/local-devices/:id/screen', async (c) => {
    const { app } = c.req.query();
    const device =
      reachableDevice(state, signedIn(c), c.req.param('id'), app) ?? refuse(404, 'Computer not found');
    // Refused before the body is read, so an offline computer never gets a lease.
    if (!device.online) refuse(409, { code: 'DEVICE_OFFLINE' });
    return c.json(await controlScreen(desktops.of(device.id), await readBody(c)));
  });
  return routes;
}

export function computerSwitches({ state, desktops }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/computer', async (c) => {
    const { device, online, sharing, recording, silent, width, height } = await readBody(c);
    const known =
      state.computers.devices.find((one) => one.id === device) ?? refuse(404, 'Computer not found');
    const computer = desktops.of(known.id);
    // The type checks leave a setting alone when its field is missing, while false still counts as
    // a value.
    if (typeof online === 'boolean') known.online = online;
    // Comes after the new online value is stored. Coming online later finds no lease, so the next
    // prepare succeeds without a takeover.
    if (!known.online) endLease(computer);
    if (typeof sharing === 'boolean') computer.isShared = sharing;
    if (typeof recording === 'boolean') computer.mayRecord = recording;
    if (typeof silent === 'boolean') computer.isSilent = silent;
    // A new size needs both numbers; one alone is ignored.
    if (typeof width === 'number' && typeof height === 'number')
      computer.desktop.setScreen({ width, height });
    return c.json({ success: true });
  });

  routes.post('/link', async (c) => {
    const { account, device } = await readBody(c);
    // Without the first test, a request with no account would match an account that has no email.
    const owner =
      state.account.accounts.find(({ email }) => email && email === account) ??
      refuse(404, 'Account not found');
    // The id is checked while the argument is built, so a refusal adds nothing to the list.
    state.computers.devices.push({
      id: textOf(device) || refuse(400, 'A computer needs an id'),
      accountId: owner.id,
      name: `${owner.name}’s laptop`,
      platform: 'macos',
      online: true,
      headless: false,
      canHold: true,
      lastSeen: Date.now(),
    });
    return c.json({ success: true });
  });

  routes.get('/desktop', (c) => {
    const { desktop, lease } = desktops.of(textOf(c.req.query('device')));
    return c.json({ ...desktop.state(), isControlled: lease !== null });
  });
  return routes;
}
