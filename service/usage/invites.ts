/*
 * Rewards accounts for the friends they bring and reports on it. An invite code isn't stored but
 * computed from the username, and an account's referredBy is matched against it to find the
 * inviter. rewardInviter writes one entry per invitee, and both the monthly cap and the status
 * shown to the inviter are read from these entries.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiEnv, refuse } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import type { State } from '../features';
import { creditsOf, noteMovement } from './credits';

const REWARD = 100;
/** Rewarded friends per month. */
const MONTHLY_CAP = 3;

/**
 * A username like my_name-1 gives MYNAME1. A change to this rule changes codes already handed out,
 * and stored referredBy values stop matching.
 */
const inviteCode = ({ username: accountId }: Account) =>
  accountId
    .replace(/[^a-z0-9]/gi, '')
    .toUpperCase()
    .slice(0, 16);

export const inviterOf = (state: State, { referredBy }: Account) =>
  state.account.accounts.find((one) => referredBy && inviteCode(one) === referredBy.toUpperCase());

const rewardsThisMonth = ({ usage }: State, inviterId: string) => {
  const month = serverTime().slice(0, 7);
  // Capped entries carry 0 credits and don't count towards the cap.
  return usage.inviteRewards.filter(
    (one) => one.inviterId === inviterId && one.credits > 0 && serverTime(one.at).startsWith(month),
  ).length;
};

export function rewardInviter(state: State, account: Account) {
  const { inviteRewards } = state.usage;
  const inviter = inviterOf(state, account);
  if (!inviter || inviteRewards.some((one) => one.inviteeId === account.id)) return;
  // With three paid rewards this month, the next friend brings 0. The entry is stored all the
  // same, so the check above keeps that friend from being rewarded in a later month.
  const credits = rewardsThisMonth(state, inviter.id) < MONTHLY_CAP ? REWARD : 0;
  inviteRewards.push({ inviterId: inviter.id, inviteeId: account.id, credits, at: Date.now() });
  if (!credits) return;
  creditsOf(state, inviter).extra += credits;
  noteMovement(state, inviter.id, { category: 'referral', credits, referral: true });
}

export function inviteRoutes({ state, origins }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/referrals/me', (c) => {
    const account = signedIn(c);
    const code = inviteCode(account);
    // Accounts are compared by identity, so signedIn has to return the very object held in state.
    const invitees = state.account.accounts
      .filter((one) => inviterOf(state, one) === account)
      .map((one) => {
        const reward = state.usage.inviteRewards.find(({ inviteeId }) => inviteeId === one.id);
        return {
          name: one.name,
          joined_at: serverTime(one.createdAt),
          status: reward ? (reward.credits ? 'rewarded' : 'capped') : 'pending',
          credits: reward?.credits ?? 0,
        };
      });
    const rewarded = invitees.filter(({ status }) => status === 'rewarded');
    return c.json({
      code,
      url: `${origins.international}/web/invite/${code}`,
      reward_credits: REWARD,
      monthly_cap: MONTHLY_CAP,
      invited: invitees.length,
      rewarded: rewarded.length,
      credits_earned: rewarded.reduce((sum, { credits }) => sum + credits, 0),
      remaining_this_month: Math.max(0, MONTHLY_CAP - rewardsThisMonth(state, account.id)),
      invitees: invitees.reverse(),
    });
  });

  routes.get('/referrals/code/:code', (c) => {
    // Codes are upper case, so one typed in lower case still matches.
    const code = c.req.param('code').toUpperCase();
    const inviter = state.account.accounts.find((one) => inviteCode(one) === code);
    return c.json({ inviter_name: inviter?.name ?? refuse(404, 'Code not found') });
  });

  return routes;
}
