/*
 * Ties the state and the long-lived parts of the service into one object, which the route
 * functions take as their argument. Routes read and change `state` in place; work that goes on
 * after the response has been sent calls `changed`, or its change would wait for the next request
 * to be saved.
 */
import type { NodeWebSocket } from '@hono/node-ws';
import type { AppAccess } from '../apps/access';
import type { Builds } from '../builds/builds';
import type { Browsers } from '../cloud-browser/browsers';
import type { Desktops } from '../computers/live/desktops';
import type { State } from '../features';
import type { AccountFeed } from '../feed/accountFeed';
import type { FileStorage } from '../files/storage';
import type { RoomStreams } from '../rooms/roomStreams';
import type { Routines } from '../routines/routines';
import type { Replies } from '../turns/replies';
import type { CallSwitches } from '../voice/callSwitches';
import type { Origins } from './origins';

export type Service = {
  /** Changed in place, and saved after each request. */
  readonly state: State;
  /** Saves a change that was made outside of a request. */
  changed(): void;
  readonly files: FileStorage;
  readonly origins: Origins;
  readonly feed: AccountFeed;
  readonly roomStreams: RoomStreams;
  readonly replies: Replies;
  readonly routines: Routines;
  readonly appAccess: AppAccess;
  readonly builds: Builds;
  readonly desktops: Desktops;
  readonly browsers: Browsers;
  readonly calls: CallSwitches;
  /**
   * Belongs to the adapter that is bound to the running Hono app, so routes take it from here and
   * don't create their own.
   */
  readonly upgradeWebSocket: NodeWebSocket['upgradeWebSocket'];
};
