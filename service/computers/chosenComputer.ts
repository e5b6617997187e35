import type { State } from '../families';
import type { Turn } from '../turns/turn';
import type { Device } from './state';

type Asked = Pick<Turn, 'localDevice' | 'conversation' | 'payerId'>;

/** What the owner of the chat lends whoever asked; null when that is the owner. */
function lentFor({ computers }: State, { conversation, payerId }: Asked) {
  if (payerId === conversation.ownerId) return null;
  const lent = computers.lent.find((one) => one.conversationId === conversation.id);
  return { cloud: lent?.cloud ?? false, devices: lent?.devices ?? [] };
}

/** The owner's computers that can be reached, and that whoever asked may have used. */
function reachableFor(state: State, asked: Asked): Device[] {
  const lent = lentFor(state, asked);
  return state.computers.devices.filter(
    (one) =>
      one.accountId === asked.conversation.ownerId && one.online && (!lent || lent.devices.includes(one.id)),
  );
}

/** Those of them that the chat may use. As long as nobody has decided, it is all. */
export function usableComputers(state: State, asked: Asked): Device[] {
  const { computers } = state;
  const { id, ownerId } = asked.conversation;
  const own = computers.chats.find(({ conversationId }) => conversationId === id);
  const byDefault = computers.defaults.find(({ accountId }) => accountId === ownerId);
  const allowed = own?.allowed ?? byDefault?.allowed ?? 'all';
  const reachable = reachableFor(state, asked);
  // What is lent was chosen for this chat by itself.
  if (allowed === 'all' || lentFor(state, asked)) return reachable;
  return reachable.filter((one) => allowed.includes(one.id));
}

/** The computer that a message asked for, as long as it can be reached. */
export const chosenComputer = (state: State, asked: Asked): Device | undefined =>
  reachableFor(state, asked).find((one) => one.id === asked.localDevice);

export const mayUseCloud = (state: State, asked: Asked): boolean => lentFor(state, asked)?.cloud ?? true;
