import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import { refuse } from '../core/http';
import { MINUTE } from '../core/time';
import type { State } from '../families';
import type { MiniApp } from './state';

const GRANT_MS = 10 * MINUTE;
const MOST_TRIES = 5;
const LOCKED_MS = 15 * MINUTE;

type Tries = { count: number; lockedUntil: number };

/** Who may open which app. Those who may get a ticket, without which a protected page isn't shown. */
export function createAppAccess(state: State) {
  const grants = new Map<string, { appId: string; accountId: string; until: number }>();
  const tries = new Map<string, Tries>();

  const isBlocked = (app: MiniApp, { id }: Account) =>
    state.apps.blocked.some(
      (one) => one.accountId === id && (one.appId === app.id || one.ownerId === app.accountId),
    );

  function checkPassword(app: MiniApp, account: Account, given: string) {
    if (app.password === null) return;
    const key = `${account.id} ${app.id}`;
    const { count, lockedUntil } = tries.get(key) ?? { count: 0, lockedUntil: 0 };
    const wait = lockedUntil - Date.now();
    if (wait > 0) refuse(403, { code: 'APP_PASSWORD_LOCKED', retry_after: Math.ceil(wait / 1000) });
    if (!given) refuse(403, { code: 'APP_PASSWORD_REQUIRED', title: app.title });
    if (given === app.password) return void tries.delete(key);
    const isLocked = count + 1 >= MOST_TRIES;
    tries.set(
      key,
      isLocked ? { count: 0, lockedUntil: Date.now() + LOCKED_MS } : { count: count + 1, lockedUntil: 0 },
    );
    if (isLocked) refuse(403, { code: 'APP_PASSWORD_LOCKED', retry_after: LOCKED_MS / 1000 });
    refuse(403, { code: 'APP_PASSWORD_WRONG' });
  }

  return {
    isBlocked,
    /** A ticket for this app and this user, or the refusal. */
    enter(app: MiniApp, account: Account, password: string): string {
      if (app.accountId !== account.id) {
        if (app.status !== 'live' || isBlocked(app, account)) refuse(404, 'App not found');
        if (app.visibility !== 'link')
          refuse(403, { code: 'APP_PRIVATE', reason: app.visibility === 'users' ? 'users' : 'owner' });
        checkPassword(app, account, password);
      }
      const grant = randomUUID();
      grants.set(grant, { appId: app.id, accountId: account.id, until: Date.now() + GRANT_MS });
      return grant;
    },
    isProtected: (app: MiniApp) => app.visibility !== 'link' || app.password !== null,
    /** Whose ticket it is, while it counts for this app. */
    visitorOf(app: MiniApp, grant: string): string | null {
      const known = grants.get(grant);
      return known?.appId === app.id && known.until > Date.now() ? known.accountId : null;
    },
  };
}

export type AppAccess = ReturnType<typeof createAppAccess>;
