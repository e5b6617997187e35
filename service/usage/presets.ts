/*
 * Builds ready-made credits for trying out how an account near or at its limits behaves.
 * presetCredits looks up a name and lays the preset's fields over fresh credits; storing the
 * result is left to the caller.
 */
import type { Account } from '../account/state';
import { DAY, MINUTE } from '../core/time';
import { newCredits } from './credits';
import type { Credits } from './state';

const limit = (used: number, left = 4 * DAY, period: 'week' | 'month' = 'week'): Partial<Credits> => ({
  allowance: { grant: 100, used, period, resetsAt: Date.now() + left },
});
const monthly = (used: number): Partial<Credits> => ({ allowance: null, month: { grant: 100, used } });

/**
 * Functions rather than values, so that reset times count from the moment a preset is applied.
 */
const PRESETS: Readonly<Record<string, () => Partial<Credits>>> = {
  seeded: () => ({ strict: false }),
  used80: () => limit(80),
  used95: () => limit(95),
  extra: () => ({ ...limit(100), extra: 40 }),
  reached: () => limit(100),
  low: () => monthly(92),
  out: () => monthly(100),
  phone: () => ({ ...monthly(100), hold: { credits: 50, trial: false } }),
  trial: () => ({ ...monthly(100), hold: { credits: 50, trial: true } }),
  plan: () => ({ ...monthly(100), needsPlan: { inviteCredits: 100 } }),
  unlimited: () => ({ unlimited: true }),
  month: () => limit(80, 20 * DAY, 'month'),
  soon: () => limit(100, 2 * MINUTE),
};

export function presetCredits(name: string, account: Account): Credits | null {
  const preset = PRESETS[name];
  if (!preset) return null;
  // The order matters: the preset comes last, so seeded can switch strict off again.
  const credits: Credits = { ...newCredits(account), strict: true, ...preset() };
  // Credits are held only while there is no phone number.
  if (credits.hold) account.phone = null;
  return credits;
}
