import { ANNA } from '../account/seededAccounts';
import { HOUR, MINUTE } from '../core/time';

/** A computer that its owner has linked. */
export type Device = {
  id: string;
  accountId: string;
  name: string;
  platform: 'macos' | 'windows' | 'linux';
  online: boolean;
  lastSeen: number;
};

/** Which computers one chat may use. */
export type ChatComputers = {
  conversationId: string;
  allowed: 'all' | string[] | null;
  cloud: boolean | null;
};

export type ComputersState = { devices: Device[]; chats: ChatComputers[] };

export const seedComputers = (): ComputersState => {
  const device = (id: string, name: string, platform: Device['platform'], ago: number): Device => ({
    id,
    accountId: ANNA,
    name,
    platform,
    online: true,
    lastSeen: Date.now() - ago,
  });
  return {
    devices: [
      device('device-mac', 'MacBook', 'macos', MINUTE),
      device('device-windows', 'Office PC', 'windows', HOUR),
      device('device-linux', 'Workshop', 'linux', 9 * HOUR),
    ],
    chats: [],
  };
};
