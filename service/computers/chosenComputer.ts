import type { Conversation } from '../chats/state';
import type { State } from '../families';
import type { Turn } from '../turns/turn';
import type { Device } from './state';

/** The computers of its owner that a chat may use and that can be reached. As long as nobody has decided, it is all. */
export function usableComputers({ computers }: State, { id, ownerId }: Conversation): Device[] {
  const own = computers.chats.find(({ conversationId }) => conversationId === id);
  const byDefault = computers.defaults.find(({ accountId }) => accountId === ownerId);
  const allowed = own?.allowed ?? byDefault?.allowed ?? 'all';
  return computers.devices.filter(
    (one) => one.accountId === ownerId && one.online && (allowed === 'all' || allowed.includes(one.id)),
  );
}

/** The computer that a message asked for, as long as it can be reached. */
export const chosenComputer = (
  { computers }: State,
  { localDevice, conversation }: Pick<Turn, 'localDevice' | 'conversation'>,
): Device | undefined =>
  computers.devices.find(
    (one) => one.id === localDevice && one.accountId === conversation.ownerId && one.online,
  );
