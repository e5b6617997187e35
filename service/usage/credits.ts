import { randomUUID } from 'node:crypto';
import { WELCOME_CREDITS } from '../account/phoneGate';
import type { Account } from '../account/state';
import type { Fields } from '../core/http';
import { DAY } from '../core/time';
import type { State } from '../features';
import type { Credits, Movement } from './state';

const WEEKLY: Readonly<Record<string, number>> = { free: 100, pro: 2000 };
/** The last digits of a new phone number decide. */
const FIRST_PHONES_WITHOUT_CREDITS: Readonly<Partial<Record<string, string>>> = {
  '00': 'phone_used',
  '01': 'phone_unknown',
};
const PERIOD = { week: 7 * DAY, month: 30 * DAY };

export const newCredits = (account: Account): Credits => ({
  accountId: account.id,
  allowance: { grant: WEEKLY[account.tier] ?? 500, used: 0, period: 'week', resetsAt: Date.now() + 4 * DAY },
  month: null,
  extra: 0,
  hold:
    account.phoneGate && !account.phone
      ? { credits: WELCOME_CREDITS, trial: account.referredBy !== null }
      : null,
  needsPlan: null,
  unlimited: false,
  strict: false,
});

type Given = Partial<Movement> & Pick<Movement, 'category' | 'credits'>;

/** Adds a line to the account's history without changing the balance. */
export function noteMovement({ usage }: State, accountId: string, given: Given): Movement {
  const movement = { id: randomUUID(), accountId, at: Date.now(), title: '', ...given };
  usage.movements.unshift(movement);
  return movement;
}

/** The account's current credits: limits that are due restart, and a verified phone releases held credits. */
export function creditsOf(state: State, account: Account): Credits {
  const known = state.usage.credits.find((one) => one.accountId === account.id);
  const credits = known ?? newCredits(account);
  if (!known) state.usage.credits.push(credits);
  const { allowance, hold } = credits;
  if (allowance && allowance.resetsAt <= Date.now()) {
    allowance.used = 0;
    allowance.resetsAt = Date.now() + PERIOD[allowance.period];
  }
  if (hold && account.phone) {
    credits.hold = null;
    if (hold.trial) {
      account.tier = 'basic';
      credits.allowance = newCredits(account).allowance;
    } else if (credits.month) credits.month.grant += hold.credits;
    else credits.extra += hold.credits;
  }
  return credits;
}

const leftOf = (pot: { grant: number; used: number } | null) => (pot ? Math.max(0, pot.grant - pot.used) : 0);

export const spendable = ({ allowance, month, extra, hold, needsPlan, unlimited }: Credits): number =>
  unlimited ? Infinity : hold || needsPlan ? 0 : leftOf(allowance ?? month) + extra;

/**
 * Spends the allowance first, then extra credits; a cost above both is dropped. Returns the number of extra
 * credits spent.
 */
export function spend(credits: Credits, amount: number): number {
  const pot = credits.allowance ?? credits.month;
  const first = Math.min(amount, leftOf(pot));
  if (pot) pot.used += first;
  const ofExtra = Math.min(credits.extra, amount - first);
  credits.extra -= ofExtra;
  return ofExtra;
}

/** Returns credits to where they came from. An allowance that has restarted since is already full. */
export function giveBack(credits: Credits, amount: number, ofExtra: number) {
  const pot = credits.allowance ?? credits.month;
  if (pot) pot.used = Math.max(0, pot.used - (amount - ofExtra));
  credits.extra += ofExtra;
}

/**
 * Decides which credits an account gets for its first phone number, and returns them for the response. They are
 * held until the number is saved: then `creditsOf` releases them.
 */
export function holdFirstPhoneCredits(state: State, account: Account, phone: string): Fields {
  const credits = creditsOf(state, account);
  const refused = FIRST_PHONES_WITHOUT_CREDITS[phone.slice(-2)];
  if (refused) {
    credits.hold = null;
    return { state: refused, credits: 0 };
  }
  const trial = credits.hold?.trial ?? account.referredBy !== null;
  credits.hold = { credits: WELCOME_CREDITS, trial };
  return { state: 'released', credits: WELCOME_CREDITS, trial };
}

/** Accounts without credits still get replies unless a test preset forbids it. */
export function mayReply(state: State, accountId: string): boolean {
  const account = state.account.accounts.find((one) => one.id === accountId);
  if (!account) return true;
  const credits = creditsOf(state, account);
  return !credits.strict || spendable(credits) >= 1;
}
