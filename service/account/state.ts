import { randomBytes } from 'node:crypto';
import { type HashedPassword, hashPassword } from './passwords';
import { seededAccounts } from './seededAccounts';

export type Account = {
  id: string;
  name: string;
  avatar: string | null;
  email: string | null;
  /** In E.164 form. */
  phone: string | null;
  /** Public name of the account, unique. */
  accountId: string;
  password: HashedPassword | null;
  socialProviders: string[];
  profileCompleted: boolean;
};

export type Session = {
  id: string;
  accountId: string;
  /** The one refresh token that still counts. */
  refreshHash: string;
};

export type AccountState = {
  /** Signs the access tokens. */
  tokenSecret: string;
  accounts: Account[];
  sessions: Session[];
};

export const seedAccounts = (): AccountState => ({
  tokenSecret: randomBytes(32).toString('hex'),
  accounts: seededAccounts(hashPassword('password1')),
  sessions: [],
});
