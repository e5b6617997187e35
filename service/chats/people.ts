import type { State } from '../families';

export function personRecord(state: State, accountId: string) {
  const account = state.account.accounts.find((one) => one.id === accountId);
  return {
    user_id: accountId,
    name: account?.name ?? '',
    username: account?.accountId ?? null,
    avatar: account?.avatar ?? null,
  };
}
