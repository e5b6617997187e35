import type { Hono } from 'hono';
import { humanCheckSwitch } from './account/humanCheck';
import { accountRoutes } from './account/routes';
import { seedAccounts } from './account/state';
import { connectionRoutes, connectionSwitches } from './connection/routes';
import { seedConnection } from './connection/state';
import type { ApiEnv } from './core/http';
import type { Service } from './core/service';
import { pushRoutes, pushSwitches } from './push/routes';
import { seedPush } from './push/state';

/** Everything the service knows: plain records and lists, kept as one JSON file. */
export const seedState = () => ({
  account: seedAccounts(),
  connection: seedConnection(),
  push: seedPush(),
});

export type State = ReturnType<typeof seedState>;

type Routes = (service: Service) => Hono<ApiEnv>;

/** Below the API root of both ports. The first route that fits answers. */
export const apiRoutes: readonly Routes[] = [connectionRoutes, accountRoutes, pushRoutes];

/** Switches below "/dev", there in development and tests only. */
export const devRoutes: readonly Routes[] = [connectionSwitches, humanCheckSwitch, pushSwitches];
