/*
 * Makes the accounts that a new state starts with, each standing for a different situation at
 * sign-in or at the phone gate. The inner helper derives email and user name from the display
 * name, and fields given for one account override what it shares with the others. The ids are
 * fixed, so other code can refer to the exported ones.
 */
import { DAY } from '../core/time';
import { newAccount } from './newAccount';
import type { HashedPassword } from './passwords';
import type { Account } from './state';

export const ANNA = 'a0000000-0000-4000-8000-000000000001';
/**
 * Owes a phone number that is to be asked for at the first use, and can't skip it.
 */
const OWES = 'a0000000-0000-4000-8000-000000000002';
/**
 * Also can't skip, but is to be asked at once.
 */
const MUST = 'a0000000-0000-4000-8000-000000000003';
/**
 * Is asked at once but may go on without a number.
 */
const SKIP = 'a0000000-0000-4000-8000-000000000004';
/**
 * The account that Google sign-in finds. It has no password, so signing in with one fails.
 */
export const SOCIAL = 'a0000000-0000-4000-8000-000000000005';
export const BEN = 'a0000000-0000-4000-8000-000000000006';
export const CLEO = 'a0000000-0000-4000-8000-000000000007';
export const DORA = 'a0000000-0000-4000-8000-000000000008';
export const EMIL = 'a0000000-0000-4000-8000-000000000009';
/**
 * The account that WeChat sign-in finds. It has no email address.
 */
const WEN = 'a0000000-0000-4000-8000-000000000010';
/** A friend without any messages yet. */
export const FINN = 'a0000000-0000-4000-8000-000000000011';
/** The service's own account, which writes to everybody. */
export const OFFICIAL = 'a0000000-0000-4000-8000-000000000012';
export const OPERATOR = 'a0000000-0000-4000-8000-000000000013';
/** Has a name with characters that break careless templates. */
export const ODD = 'a0000000-0000-4000-8000-000000000014';

export function seededAccounts(password: HashedPassword): Account[] {
  const account = (id: string, name: string, given: Partial<Account> = {}) =>
    newAccount({
      id,
      createdAt: Date.now() - 45 * DAY,
      name,
      email: `${name.toLowerCase()}@example.com`,
      username: `${name.toLowerCase()}_01`,
      password,
      profileCompleted: true,
      aiDataConsent: 'granted',
      ...given,
    });
  // All but two share one hash object. A password change assigns a new object, so it doesn't touch
  // the others. Names with spaces bring their own user name, since the derived one would contain
  // the spaces.
  return [
    account(ANNA, 'Anna', { phone: '+14155550101', tier: 'pro' }),
    account(OWES, 'Owes', { phoneGate: { ask: 'first_use', skippable: false } }),
    account(MUST, 'Must', { phoneGate: { ask: 'at_once', skippable: false } }),
    account(SKIP, 'Skip', { phoneGate: { ask: 'at_once', skippable: true } }),
    account(SOCIAL, 'Social', { password: null, socialProviders: ['google'] }),
    account(BEN, 'Ben', { phone: '+14155550102' }),
    account(CLEO, 'Cleo'),
    account(DORA, 'Dora', { referredBy: 'ANNA01' }),
    account(EMIL, 'Emil'),
    account(WEN, 'Wen', { email: null, username: 'wen_01', socialProviders: ['wechat'] }),
    account(FINN, 'Finn', { referredBy: 'ANNA01' }),
    account(OPERATOR, 'Otto'),
    account(ODD, 'Ana $& <b>{{count}}</b> {n}', { email: 'heron@example.com', username: 'heron_01' }),
    account(OFFICIAL, 'QEL AI Team', { email: null, username: 'qel_team', password: null }),
  ];
}
