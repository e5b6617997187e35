/*
 * Holds what accounts have saved for use in the browser as lists in one plain object, which is
 * changed in place. The seed fills it for a single account, with logins of different ages. Keeping
 * a login either adds an entry or refreshes the one with the same account, host and user name, and
 * taking one finds it by account and host. Both stamp the time of use.
 */
import { randomUUID } from 'node:crypto';
import { ANNA } from '../account/seededAccounts';
import { DAY, HOUR, serverTime } from '../core/time';

/** Without a password: the sites of this service need none. */
type SavedLogin = {
  id: string;
  accountId: string;
  host: string;
  origin: string;
  username: string;
  last_used_at: string;
};

type Entry = {
  id: string;
  accountId: string;
  label: string;
  last4: string;
  default: boolean;
  sites: string[];
};
export type SavedCard = Entry & { brand: string; exp: string };
export type SavedBank = Entry & { name: string };

type SavedState = {
  logins: SavedLogin[];
  cards: SavedCard[];
  banks: SavedBank[];
  contacts: { accountId: string; kind: string; value: string }[];
};

export const seedSaved = (): SavedState => {
  const login = (id: string, host: string, username: string, ago: number): SavedLogin => ({
    id,
    accountId: ANNA,
    host,
    origin: `https://${host}`,
    username,
    last_used_at: serverTime(Date.now() - ago),
  });
  // Spread first into each seeded entry, so that the fields after it win: the bank replaces the
  // one site with an empty list.
  const entry = { accountId: ANNA, label: '', default: true, sites: ['harbour.example.com'] };
  return {
    logins: [
      login('login-1', 'harbour.example.com', 'anna@example.com', HOUR),
      login('login-2', 'mail.example.com', 'anna_01', 30 * HOUR),
      login('login-3', 'the-very-long-name-of-a-library-at-the-harbour.example.com', 'anna', 400 * DAY),
    ],
    cards: [{ ...entry, id: 'card-1', label: 'Work', brand: 'Visa', last4: '4242', exp: '08/29' }],
    banks: [{ ...entry, id: 'bank-1', name: 'Harbour Bank', last4: '0188', sites: [] }],
    contacts: [],
  };
};

export function keepLogin(saved: SavedState, accountId: string, host: string, username: string) {
  const isSame = (login: SavedLogin) =>
    login.accountId === accountId && login.host === host && login.username === username;
  const last_used_at = serverTime();
  // A login is the same only if account, host and user name all match. Then just its time changes
  // and its id stays valid; a second user name on the same host becomes an entry of its own.
  const known = saved.logins.find(isSame);
  if (known) known.last_used_at = last_used_at;
  else
    saved.logins.push({
      id: randomUUID(),
      accountId,
      host,
      origin: `https://${host}`,
      username,
      last_used_at,
    });
}

/** The newest saved sign-in for a site, marked as used now. */
export function takeLogin(saved: SavedState, accountId: string, host: string): SavedLogin | undefined {
  // Newest means added last: the search goes by place in the list, not by last_used_at, and
  // refreshing a login doesn't move it.
  const login = saved.logins.findLast((one) => one.accountId === accountId && one.host === host);
  if (login) login.last_used_at = serverTime();
  return login;
}
