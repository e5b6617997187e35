import { randomBytes } from 'node:crypto';
import { type HashedPassword, hashPassword } from './passwords';
import { seededAccounts } from './seededAccounts';

export type Account = {
  id: string;
  createdAt: number;
  name: string;
  /** A data: URL. */
  avatar: string | null;
  email: string | null;
  /** In E.164 form. */
  phone: string | null;
  username: string;
  password: HashedPassword | null;
  socialProviders: string[];
  profileCompleted: boolean;
  /** While this is set, an account without a phone number has to add one. */
  phoneGate: PhoneGate | null;
  preferences: Preferences;
  aiDataConsent: 'undecided' | 'granted' | 'declined';
  crossSiteConsent: boolean;
  tier: string;
  /** The invite code used at sign-up. */
  referredBy: string | null;
};

export type PhoneGate = { ask: 'at_once' | 'first_use'; skippable: boolean };

type Preferences = {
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
  refreshHash: string;
  /** The previous refresh token and when it was replaced. */
  renewed?: { hash: string; at: number };
};

type SentCode = { address: string; sentAt: number };

export type ContactChange = {
  id: string;
  accountId: string;
  kind: 'phone' | 'email';
  value: string;
  /** Whether the current contact or password, or the new contact is being verified. */
  stage: 'current' | 'new';
  method: 'phone' | 'email' | 'password';
  sentAt: number;
  wrongTries: number;
};

export type AccountState = {
  tokenSecret: string;
  accounts: Account[];
  sessions: Session[];
  codes: SentCode[];
  contactChanges: ContactChange[];
  humanCheckRequired: boolean;
};

/** Tests sign in all the time, with a password that is no secret. */
const SEEDS_COST = 2;

export const seedAccounts = (): AccountState => ({
  tokenSecret: randomBytes(32).toString('hex'),
  accounts: seededAccounts(hashPassword('password1', SEEDS_COST)),
  sessions: [],
  codes: [],
  contactChanges: [],
  humanCheckRequired: false,
});
