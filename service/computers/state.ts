/*
 * Describes the stored computers and builds their starting state. Devices belong to an account,
 * choices are kept per account or per chat, and loans per chat; choices and loans refer to devices
 * by id only. The seed is a function, so each call gives fresh arrays and times relative to now.
 */
import { ANNA, BEN } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { DAY, HOUR, MINUTE, serverTime } from '../core/time';

export type Device = {
  id: string;
  accountId: string;
  name: string;
  platform: 'macos' | 'windows' | 'linux';
  online: boolean;
  headless: boolean;
  /** Supports dragging. */
  canHold: boolean;
  /**
   * Milliseconds since the epoch.
   */
  lastSeen: number;
};

/**
 * Null means that nothing was chosen, unlike an empty list or false.
 */
export type ComputerChoice = { allowed: 'all' | string[] | null; cloud: boolean | null };

type ChatComputers = ComputerChoice & { conversationId: string };

/** The owner's computers that members of a chat may use. */
export type LentComputers = { conversationId: string; cloud: boolean; devices: string[] };

export type CloudComputer = {
  accountId: string;
  /**
   * A text made by serverTime, unlike the number in lastSeen.
   */
  sites: { domain: string; last_used: string }[];
};

type ComputersState = {
  devices: Device[];
  /** The choice for chats without one of their own. */
  defaults: (ComputerChoice & { accountId: string })[];
  chats: ChatComputers[];
  lent: LentComputers[];
  clouds: CloudComputer[];
};

export const seedComputers = (): ComputersState => {
  // Fills in the common case: online, with a screen, no dragging, owned by ANNA. Entries that
  // differ override fields after the spread; before it, these values would win.
  const device = (id: string, name: string, platform: Device['platform'], ago: number): Device => ({
    id,
    accountId: ANNA,
    name,
    platform,
    online: true,
    headless: false,
    canHold: false,
    lastSeen: Date.now() - ago,
  });
  // The entries cover the cases that routes tell apart: offline, headless and lent. The device of
  // BEN is reachable for another account only through the chat in lent.
  return {
    devices: [
      { ...device('device-mac', 'MacBook', 'macos', MINUTE), canHold: true },
      device('device-windows', 'Office PC', 'windows', HOUR),
      device('device-linux', 'Workshop', 'linux', 9 * HOUR),
      { ...device('device-attic', 'Attic PC', 'windows', DAY), online: false },
      { ...device('device-rack', 'Rack', 'linux', 2 * MINUTE), headless: true },
      { ...device('ssh-5eed', 'Harbour server', 'linux', 3 * HOUR), headless: true },
      { ...device('device-ben', 'Ben’s MacBook', 'macos', MINUTE), accountId: BEN },
    ],
    // Ben has no default: his first new chat uses his Mac, and the app explains it.
    defaults: [{ accountId: ANNA, allowed: ['device-mac'], cloud: true }],
    chats: [],
    lent: [{ conversationId: SEEDED_CHATS.member, cloud: true, devices: ['device-ben'] }],
    clouds: [
      {
        accountId: ANNA,
        sites: [
          { domain: 'harbour.example.com', last_used: serverTime(Date.now() - HOUR) },
          { domain: 'mail.example.com', last_used: serverTime(Date.now() - 30 * HOUR) },
        ],
      },
    ],
  };
};
