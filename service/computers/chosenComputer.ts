import type { State } from '../families';
import type { Turn } from '../turns/turn';
import type { Device } from './state';

/** The computer that a message asked for, as long as it can be reached. */
export const chosenComputer = (
  { computers }: State,
  { localDevice, conversation }: Pick<Turn, 'localDevice' | 'conversation'>,
): Device | undefined =>
  computers.devices.find(
    (one) => one.id === localDevice && one.accountId === conversation.ownerId && one.online,
  );
