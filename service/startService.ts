/*
 * Starts the whole service: it restores or seeds the state, builds the parts that share it, opens
 * two ports and connects the app and its sockets. The order matters, because several parts need
 * things that exist only later. They get a function or an object that is filled in afterwards. The
 * returned object gives the two origins and a `close` that undoes the start.
 */
import { join, resolve } from 'node:path';
import { getRequestListener } from '@hono/node-server';
import { createNodeWebSocket } from '@hono/node-ws';
import { Hono } from 'hono';
import { createAppAccess } from './apps/access';
import { createBuilds } from './builds/builds';
import { createBrowsers } from './cloud-browser/browsers';
import { createDesktops } from './computers/live/desktops';
import { createApp } from './core/app';
import type { ApiEnv, PortName } from './core/http';
import { closeServer, listen } from './core/listen';
import { originsAt } from './core/origins';
import { createPortSockets } from './core/portSockets';
import type { Service } from './core/service';
import { createStateFile, takeState } from './core/stateFile';
import { seedState } from './features';
import { createAccountFeed } from './feed/accountFeed';
import { fileStorage } from './files/storage';
import { createRoomStreams } from './rooms/roomStreams';
import { createRoutines } from './routines/routines';
import { createReplies } from './turns/replies';
import { createCallSwitches } from './voice/callSwitches';

type ServiceOptions = {
  /** International and mainland; 0 takes any free port. */
  ports: readonly [number, number];
  dataFolder: string;
  /** Adds the `/dev` switches. */
  dev?: boolean;
  webFolder?: string;
};

export type RunningService = {
  /** Origins without a final slash. */
  international: string;
  mainland: string;
  close(): Promise<void>;
};

export async function startService(options: ServiceOptions): Promise<RunningService> {
  const dataFolder = resolve(options.dataFolder);
  // `state` is declared two lines below, so this function must not be called before then.
  const stateFile = createStateFile(dataFolder, () => state);
  const kept = stateFile.read();
  const state = seedState();
  const files = fileStorage(join(dataFolder, 'files'));
  // The parts built below hold on to this `state` object, so saved content is taken into it
  // instead of taking its place. Seed files are placed just for a fresh start.
  if (kept) takeState(state, kept);
  else files.placeSeeds(state.files);

  const changed = stateFile.writeSoon;
  // The real ports are written into this object after listening, since port 0 is settled only
  // then.
  const ports = { international: 0, mainland: 0 };
  const origins = originsAt(ports);
  // The socket helper needs an app before the real one exists. This empty one is replaced once
  // `createApp` has run.
  const socketApp = { app: new Hono<ApiEnv>() };
  const sockets = createNodeWebSocket(socketApp);
  const lines = createPortSockets(sockets.wss);
  // Some parts get `() => service` because the constant has no value yet while this literal is
  // being evaluated. They may call it later, but not while they are being created.
  const service: Service = {
    state,
    changed,
    files,
    origins,
    feed: createAccountFeed(state, changed),
    roomStreams: createRoomStreams(),
    replies: createReplies(() => service),
    routines: createRoutines(() => service),
    appAccess: createAppAccess(state),
    builds: createBuilds(() => service),
    desktops: createDesktops(),
    browsers: createBrowsers(),
    calls: createCallSwitches(),
    upgradeWebSocket: sockets.upgradeWebSocket,
  };
  const stop = () => {
    service.replies.stopAll();
    service.routines.stopRuns();
    service.feed.closeAll();
    service.roomStreams.closeAll();
  };

  // Ends runs that were interrupted when the service was killed.
  service.routines.stopRuns();

  // Created once both ports are known; earlier requests get a 503.
  let app: ReturnType<typeof createApp> | null = null;
  // Both ports share one app; `port` in the environment tells it which of them a request came
  // through.
  const serve = (port: PortName) =>
    getRequestListener(
      (request, env) => app?.fetch(request, { ...env, port }) ?? new Response(null, { status: 503 }),
    );

  const international = await listen(serve('international'), options.ports[0]);
  // If the second port can't be opened, the servers of the first are closed before the error goes
  // on, so a failed start leaves no port occupied.
  const mainland = await listen(serve('mainland'), options.ports[1]).catch(async (error) => {
    await Promise.all(international.servers.map(closeServer));
    throw error;
  });
  ports.international = international.port;
  ports.mainland = mainland.port;

  app = createApp(service, {
    dev: options.dev ?? false,
    webFolder: options.webFolder,
    setSocketsUp: (name, up) => lines.setUp(ports[name], up),
    // Runs and streams are stopped before the state is replaced, so that they don't carry on with
    // data that is gone.
    reset() {
      stop();
      service.desktops.clear();
      service.browsers.clear();
      service.calls.reset();
      takeState(state, seedState());
      files.placeSeeds(state.files);
      changed();
    },
  });
  socketApp.app = app;
  const servers = [...international.servers, ...mainland.servers];
  servers.forEach(sockets.injectWebSocket);
  changed();

  return {
    ...origins,
    // Sockets are terminated before the servers close, as open connections can hold that up. The
    // state file comes last, so changes made while stopping can still be saved.
    async close() {
      stop();
      service.routines.endClock();
      for (const socket of sockets.wss.clients) socket.terminate();
      await Promise.all(servers.map(closeServer));
      await stateFile.close();
    },
  };
}
