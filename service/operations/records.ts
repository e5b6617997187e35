import type { Account } from '../account/state';
import type { Conversation } from '../chats/state';
import type { Fields } from '../core/http';
import { HOUR, serverTime } from '../core/time';
import type { State } from '../features';
import { creditsOf, spendable } from '../usage/credits';
import { inviterOf } from '../usage/invites';

const left = (state: State, account: Account): number | null => {
  const credits = spendable(creditsOf(state, account));
  return Number.isFinite(credits) ? credits * state.usage.unit : null;
};

export const chatsOf = (state: State, accountId: string): Conversation[] =>
  state.chats.conversations.filter(({ ownerId }) => ownerId === accountId);

export const accountRecord = (state: State, account: Account): Fields => ({
  user_id: account.id,
  name: account.name,
  email: account.email ?? '',
  plan: account.tier,
  remaining_credits: left(state, account),
  credit_unit: state.usage.unit,
  chats: chatsOf(state, account.id).length,
});

export const briefRecord = (state: State, account: Account): Fields => {
  const credits = creditsOf(state, account);
  return {
    ...accountRecord(state, account),
    phone: account.phone ?? '',
    sign_in: [
      ...account.socialProviders,
      ...(account.phone ? ['phone'] : []),
      ...(account.email ? ['email'] : []),
    ],
    created_at: serverTime(account.createdAt),
    unlimited: credits.unlimited,
    platforms: ['android', 'web', 'linux'],
    last_seen_at: serverTime(Date.now() - HOUR),
    invited_by: inviterOf(state, account)?.name ?? '',
    free_credit_hold: credits.hold !== null,
  };
};
