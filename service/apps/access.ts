/*
 * Decides who may open an app and hands out tickets that carry this decision to later requests.
 * `enter` serves accounts and `admit` serves visitors who have just a password; both end in
 * `issue`, and `visitorOf` turns the ticket back into a person. Tickets and wrong tries live in
 * the memory of one `createAppAccess` call, so all callers have to share its result.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import { roleIn } from '../chats/access';
import { refuse } from '../core/http';
import { createPasswordTries } from '../core/passwordTries';
import { MINUTE } from '../core/time';
import type { State } from '../features';
import type { MiniApp } from './state';

const TICKET_LIFE_MS = 10 * MINUTE;
const LOCKED_MS = 15 * MINUTE;

/** `password`: the app's password when the ticket was issued. */
type Ticket = { appId: string; accountId: string; password: string | null; until: number };

/**
 * With any other visibility a password doesn't help a guest, so no form for it is shown.
 */
const takesPassword = (app: MiniApp) => app.visibility === 'link' && app.password !== null;

export function createAppAccess(state: State) {
  const tickets = new Map<string, Ticket>();
  const tries = createPasswordTries<string>(LOCKED_MS);

  // A block names either one app or an owner, and the latter covers all of that owner's apps.
  const isBlocked = (app: MiniApp, { id }: Account) =>
    state.apps.blocked.some(
      (one) => one.accountId === id && (one.appId === app.id || one.ownerId === app.accountId),
    );

  /** Invited friends and members of the chat in which the app was built need no password. */
  const isInvited = ({ visibility, grants: friends, conversationId }: MiniApp, id: string) =>
    (visibility !== 'private' && friends.some((one) => one.accountId === id)) ||
    state.chats.conversations.some((one) => one.id === conversationId && roleIn(one, id) !== null);

  function checkPassword(app: MiniApp, account: Account, given: string) {
    if (app.password === null) return;
    // Wrong tries count per account and app, so one person's mistakes don't lock out another
    // account.
    const key = `${account.id} ${app.id}`;
    const refuseLocked = (wait: number) =>
      wait > 0 && refuse(403, { code: 'APP_PASSWORD_LOCKED', retry_after: wait });
    // Comes before the comparison, so even the right password is refused while the lock lasts.
    // These steps rely on `refuse` not returning.
    refuseLocked(tries.waitOf(key));
    if (!given) refuse(403, { code: 'APP_PASSWORD_REQUIRED', title: app.title });
    if (given === app.password) return tries.forget(key);
    // A wrong try that starts a lock is answered with the waiting time instead of
    // APP_PASSWORD_WRONG.
    refuseLocked(tries.noteWrong(key));
    refuse(403, { code: 'APP_PASSWORD_WRONG' });
  }

  const issue = (app: MiniApp, accountId: string): string => {
    const ticket = randomUUID();
    tickets.set(ticket, {
      appId: app.id,
      accountId,
      password: app.password,
      until: Date.now() + TICKET_LIFE_MS,
    });
    return ticket;
  };

  /** Who holds the ticket, or null once that person may no longer open the app. */
  function visitorOf(app: MiniApp, ticket: string): string | null {
    const known = tickets.get(ticket);
    // A ticket belongs to one app, and the end is exclusive: issued at 12:00, it no longer works
    // at 12:10.
    if (known?.appId !== app.id || known.until <= Date.now()) return null;
    const { accountId, password } = known;
    // Judged anew with each call, so a new password or visibility ends the tickets of link
    // visitors at once. The owner and invited people keep theirs.
    const isOpen = app.visibility === 'link' && app.password === password;
    return isOpen || accountId === app.accountId || isInvited(app, accountId) ? accountId : null;
  }

  return {
    isBlocked,
    enter(app: MiniApp, account: Account, password: string): string {
      // Owners skip all these checks, so they can open their app even while it is disabled.
      if (app.accountId !== account.id) {
        // The same answer as for an app that doesn't exist, so a blocked account learns nothing
        // more.
        if (app.status !== 'live' || isBlocked(app, account)) refuse(404, 'App not found');
        const isGranted = isInvited(app, account.id);
        if (!isGranted && app.visibility !== 'link')
          refuse(403, { code: 'APP_PRIVATE', reason: app.visibility === 'users' ? 'users' : 'owner' });
        if (!isGranted) checkPassword(app, account, password);
      }
      return issue(app, account.id);
    },
    /** A ticket for a visitor without an account, or null for a wrong password. */
    admit(app: MiniApp, password: string): string | null {
      // Guests have no account to count by, so their wrong tries share one count per app.
      if (!takesPassword(app) || tries.waitOf(app.id) > 0) return null;
      if (password !== app.password) {
        tries.noteWrong(app.id);
        return null;
      }
      tries.forget(app.id);
      // The random id matches no account, so this ticket depends entirely on the link visibility
      // and the unchanged password.
      return issue(app, `guest ${randomUUID()}`);
    },
    takesPassword,
    isProtected: (app: MiniApp) => app.visibility !== 'link' || app.password !== null,
    visitorOf,
  };
}

export type AppAccess = ReturnType<typeof createAppAccess>;
