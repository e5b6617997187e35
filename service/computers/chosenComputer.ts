import type { State } from '../features';
import type { Turn } from '../turns/turn';
import type { Device } from './state';

type Asked = Pick<Turn, 'localDevice' | 'conversation' | 'payerId'>;

/** The computers that the chat's owner shares with the member who asked; null if the owner asked. */
function lentFor({ computers }: State, { conversation, payerId }: Asked) {
  if (payerId === conversation.ownerId) return null;
  const lent = computers.lent.find((one) => one.conversationId === conversation.id);
  return { cloud: lent?.cloud ?? false, devices: lent?.devices ?? [] };
}

function reachableFor(state: State, asked: Asked): Device[] {
  const lent = lentFor(state, asked);
  return state.computers.devices.filter(
    (one) =>
      one.accountId === asked.conversation.ownerId && one.online && (!lent || lent.devices.includes(one.id)),
  );
}

/** The computers that a chat may use. Until somebody chooses, these are all. */
export function usableComputers(state: State, asked: Asked): Device[] {
  const { computers } = state;
  const { id, ownerId } = asked.conversation;
  const own = computers.chats.find(({ conversationId }) => conversationId === id);
  const byDefault = computers.defaults.find(({ accountId }) => accountId === ownerId);
  const allowed = own?.allowed ?? byDefault?.allowed ?? 'all';
  const reachable = reachableFor(state, asked);
  // Computers shared with a chat were already chosen for it.
  if (allowed === 'all' || lentFor(state, asked)) return reachable;
  return reachable.filter((one) => allowed.includes(one.id));
}

export const chosenComputer = (state: State, asked: Asked): Device | undefined =>
  reachableFor(state, asked).find((one) => one.id === asked.localDevice);

export const mayUseCloud = (state: State, asked: Asked): boolean => lentFor(state, asked)?.cloud ?? true;
