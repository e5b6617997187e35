import type { NodeWebSocket } from '@hono/node-ws';
import type { AppAccess } from '../apps/access';
import type { Browsers } from '../browser/browsers';
import type { Builds } from '../builds/builds';
import type { Desktops } from '../computers/live/desktops';
import type { State } from '../families';
import type { AccountFeed } from '../feed/accountFeed';
import type { FileStorage } from '../files/storage';
import type { RoomStreams } from '../rooms/roomStreams';
import type { Routines } from '../routines/routines';
import type { Replies } from '../turns/replies';
import type { CallSwitches } from '../voice/callSwitches';
import type { Origins } from './origins';

/** What every feature family works with. */
export type Service = {
  /** Changed in place; requests have their changes written by themselves. */
  readonly state: State;
  /** Writes soon what changed without a request behind it. */
  changed(): void;
  readonly files: FileStorage;
  readonly origins: Origins;
  /** Tells the open clients of an account. */
  readonly feed: AccountFeed;
  /** Tells who has a room open. */
  readonly roomStreams: RoomStreams;
  /** Replies that are being written. */
  readonly replies: Replies;
  readonly routines: Routines;
  readonly appAccess: AppAccess;
  readonly builds: Builds;
  readonly desktops: Desktops;
  readonly browsers: Browsers;
  readonly calls: CallSwitches;
  /** Turns a GET route into a socket. */
  readonly upgradeWebSocket: NodeWebSocket['upgradeWebSocket'];
};
