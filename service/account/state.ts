import { randomBytes } from 'node:crypto';
import { type HashedPassword, hashPassword } from './passwords';
import { seededAccounts } from './seededAccounts';

export type Account = {
  id: string;
  createdAt: number;
  name: string;
  /** A data address, as the app sent it. */
  avatar: string | null;
  email: string | null;
  /** In E.164 form. */
  phone: string | null;
  /** Public name of the account, unique. */
  accountId: string;
  password: HashedPassword | null;
  socialProviders: string[];
  profileCompleted: boolean;
  /** A phone number is owed while this is set and there is none. */
  phoneGate: PhoneGate | null;
  preferences: Preferences;
  aiDataConsent: 'undecided' | 'granted' | 'declined';
  crossSiteConsent: boolean;
  tier: string;
  /** Code of the invite that led here. */
  referredBy: string | null;
};

export type PhoneGate = { ask: 'at_once' | 'first_use'; skippable: boolean };

export type Preferences = {
  language: string;
  languageChosen: boolean;
  globalSite: boolean;
  model: string | null;
  effort: string | null;
  cloudActionMode: 'full' | 'ask';
};

export type Session = {
  id: string;
  accountId: string;
  /** The one refresh token that still counts. */
  refreshHash: string;
  /** The token before it, which counts for another minute: the answer with the new one may have been lost. */
  renewed?: { hash: string; at: number };
};

export type SentCode = { address: string; sentAt: number };

export type ContactChange = {
  id: string;
  accountId: string;
  kind: 'phone' | 'email';
  value: string;
  /** Whether the old contact or password, or the new contact is being proved. */
  stage: 'current' | 'new';
  method: 'phone' | 'email' | 'password';
  sentAt: number;
  wrongTries: number;
};

export type AccountState = {
  /** Signs the access tokens. */
  tokenSecret: string;
  accounts: Account[];
  sessions: Session[];
  codes: SentCode[];
  contactChanges: ContactChange[];
  humanCheckRequired: boolean;
};

export const seedAccounts = (): AccountState => ({
  tokenSecret: randomBytes(32).toString('hex'),
  accounts: seededAccounts(hashPassword('password1')),
  sessions: [],
  codes: [],
  contactChanges: [],
  humanCheckRequired: false,
});
