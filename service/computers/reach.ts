import type { Account } from '../account/state';
import { roleIn } from '../chats/access';
import type { State } from '../features';
import type { Device, LentComputers } from './state';

const SHARED = 'shared:';
/** Whether an app id stands for a shared chat with its owner's computers. */
export const isLent = (app: string) => app.startsWith(SHARED);

/** Whose computers a request is about: those of a shared chat's owner, or the caller's own. */
function computersOwner(
  state: State,
  account: Account,
  app: string,
  lends: (lent: LentComputers) => boolean,
) {
  if (!isLent(app)) return account.id;
  const id = app.slice(SHARED.length);
  const conversation = state.chats.conversations.find((one) => one.id === id);
  const lent = state.computers.lent.find((one) => one.conversationId === id);
  const role = conversation && roleIn(conversation, account.id);
  if (!lent || !lends(lent) || (role !== 'member' && role !== 'owner')) return null;
  return conversation?.ownerId ?? null;
}

export function reachableDevice(
  state: State,
  account: Account | null,
  id: string,
  app = '',
): Device | undefined {
  const owner = account && computersOwner(state, account, app, ({ devices }) => devices.includes(id));
  return state.computers.devices.find((one) => one.id === id && one.accountId === owner);
}

/** The account whose cloud computer the caller may watch and control, or null. */
export const reachableCloud = (state: State, account: Account | null, app = ''): string | null =>
  account && computersOwner(state, account, app, ({ cloud }) => cloud);
