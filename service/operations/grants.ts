import { OFFICIAL } from '../account/seededAccounts';
import { type Fields, refuse, textOf } from '../core/http';
import { serverTime } from '../core/time';
import type { State } from '../features';
import { creditsOf, noteMovement } from '../usage/credits';

/** Credits given by operators. A repeated id gives nothing again. */
export type Grant = { id: string; userId: string; what: string; note: string; at: number };

function grantOnce(state: State, body: Fields, what: string, give: (userId: string) => void): Grant {
  const id = textOf(body.id) || refuse(400, 'The id is missing');
  const known = state.operations.grants.find((one) => one.id === id);
  if (known) return known;
  const userId = textOf(body.user_id);
  const grant = { id, userId, what, note: textOf(body.note), at: Date.now() };
  give(userId);
  state.operations.grants.unshift(grant);
  return grant;
}

const accountOf = (state: State, id: string) =>
  state.account.accounts.find((one) => one.id === id) ?? refuse(404, 'Account not found');

export function grantCredits(state: State, body: Fields) {
  const amount = Number(body.amount);
  if (!Number.isSafeInteger(amount) || amount < 1) return refuse(400, 'The amount has to be a whole number');
  return grantOnce(state, body, `${amount} credits`, (userId) => {
    creditsOf(state, accountOf(state, userId)).extra += amount;
    const gift = { id: textOf(body.id), status: 'claimed', amount, asset: 'credits' } as const;
    state.usage.gifts.unshift({
      ...gift,
      roomId: '',
      senderId: OFFICIAL,
      recipientId: userId,
      at: Date.now(),
    });
    const told = { ...gift, direction: 'received', grant: true } as const;
    noteMovement(state, userId, { category: 'gift', credits: amount, gift: told });
  });
}

export const grantPlan = (state: State, body: Fields) =>
  grantOnce(state, body, `${textOf(body.tier)} plan`, (userId) => {
    accountOf(state, userId).tier = textOf(body.tier) || refuse(400, 'The plan is missing');
    noteMovement(state, userId, { category: 'membership', title: textOf(body.tier), credits: 0 });
  });

export const grantRecord = ({ id, userId, what, note, at }: Grant): Fields => ({
  id,
  user_id: userId,
  what,
  note,
  created_at: serverTime(at),
});
