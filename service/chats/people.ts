/*
 * Describes an account as a person; an unknown id still gives a record, with an empty name and
 * nulls.
 */
import type { State } from '../features';

export function personRecord(state: State, accountId: string) {
  const account = state.account.accounts.find((one) => one.id === accountId);
  return {
    user_id: accountId,
    name: account?.name ?? '',
    username: account?.username ?? null,
    avatar: account?.avatar ?? null,
  };
}
