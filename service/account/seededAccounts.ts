import type { HashedPassword } from './passwords';
import type { Account } from './state';

/** Ids of the seeded accounts, for the seeds of other families. */
export const ANNA = 'a0000000-0000-4000-8000-000000000001';
export const OWES = 'a0000000-0000-4000-8000-000000000002';
export const MUST = 'a0000000-0000-4000-8000-000000000003';
export const SKIP = 'a0000000-0000-4000-8000-000000000004';
export const SOCIAL = 'a0000000-0000-4000-8000-000000000005';

export const seededAccounts = (password: HashedPassword): Account[] => {
  const account = (id: string, name: string, given: Partial<Account> = {}): Account => ({
    id,
    name,
    avatar: null,
    email: `${name.toLowerCase()}@example.com`,
    phone: null,
    accountId: `${name.toLowerCase()}_01`,
    password,
    socialProviders: [],
    profileCompleted: true,
    ...given,
  });
  return [
    account(ANNA, 'Anna', { phone: '+14155550101' }),
    account(OWES, 'Owes'),
    account(MUST, 'Must'),
    account(SKIP, 'Skip'),
    account(SOCIAL, 'Social', { password: null, socialProviders: ['google'] }),
  ];
};
