import { randomUUID } from 'node:crypto';
import { ANNA, BEN, DORA, OFFICIAL } from '../account/seededAccounts';
import { DAY, HOUR } from '../core/time';

/** Amounts are in credits; answers convert them into the current unit. */
export type Credits = {
  accountId: string;
  /** Spent first; restarts at `resetsAt`. */
  allowance: { grant: number; used: number; period: 'week' | 'month'; resetsAt: number } | null;
  /** The month's credits of an account without an allowance. */
  month: { grant: number; used: number } | null;
  extra: number;
  /** What waits for a verified phone number. */
  hold: { credits: number; trial: boolean } | null;
  /** Set when the account needs a plan to go on. The app offers an invite that brings `inviteCredits` instead. */
  needsPlan: { inviteCredits: number } | null;
  unlimited: boolean;
  /**
   * Whether the account gets no reply without credits. Only test presets set it, so that trying out the app
   * never ends.
   */
  strict: boolean;
};

type MovementGift = {
  id: string;
  direction: 'sent' | 'received' | 'returned';
  status: 'pending' | 'claimed' | 'cancelled';
  grant?: boolean;
  amount: number;
  asset: 'credits' | 'api';
};

export type Movement = {
  id: string;
  accountId: string;
  at: number;
  category: string;
  title: string;
  credits: number;
  gift?: MovementGift;
  referral?: boolean;
};

export type Gift = {
  id: string;
  roomId: string;
  senderId: string;
  recipientId: string;
  amount: number;
  asset: MovementGift['asset'];
  status: MovementGift['status'];
  at: number;
  /** The part that came from the sender's extra credits; all of it when missing. */
  ofExtra?: number;
};

/** The reward for an invite; 0 credits when the month's limit was reached. */
type InviteReward = { inviterId: string; inviteeId: string; credits: number; at: number };

type UsageState = {
  /** Amount units per credit. */
  unit: 1 | 1000;
  credits: Credits[];
  /** Newest first. */
  movements: Movement[];
  gifts: Gift[];
  inviteRewards: InviteReward[];
  storageLimit: number;
  stored: StoredThing[];
  cleanups: Cleanup[];
};

/** Stored items outside the library: notes, old attachments, and items whose deletion fails. */
type StoredThing = {
  accountId: string;
  kind: string;
  id: string;
  name: string;
  bytes: number;
  at: number;
  /** How a request to delete it ends. */
  fate?: 'refused' | 'gone';
};

type Cleanup = {
  accountId: string;
  /** 0: off. */
  days: number;
  freed: Freed;
};

/** What automatic cleanup has deleted; `workspace` is the cloud computer. */
export type Freed = { chats: number; files: number; bytes: number; workspace: { items: number } };
export const NOTHING_FREED: Freed = { chats: 0, files: 0, bytes: 0, workspace: { items: 0 } };

const stored = (
  kind: string,
  name: string,
  bytes: number,
  days: number,
  fate?: StoredThing['fate'],
): StoredThing => ({
  accountId: ANNA,
  kind,
  id: randomUUID(),
  name,
  bytes,
  at: Date.now() - days * DAY,
  ...(fate && { fate }),
});

const seedStored = (): StoredThing[] => [
  stored('note', 'Packing list', 2400, 2),
  stored('note', 'A note that stays', 5200, 5, 'refused'),
  stored('note', 'Deleted on another device', 3100, 8, 'gone'),
  stored('attachment', 'Last winter.jpg', 3_200_000, 45),
  stored('attachment', 'Harbour plan.pdf', 8_400_000, 120),
  stored('attachment', 'Old contract.docx', 420_000, 400),
  // Files on the cloud computer, which aren't listed one by one.
  ...Array.from({ length: 5 }, (_, place) => stored('workspace', `log ${place + 1}`, 12_000, 100 + place)),
  stored('hologram', 'Something new', 90_000, 1),
];

const CATEGORIES = [
  'chat',
  'image',
  'app_build_create',
  'app_build_edit',
  'file_build_create',
  'file_build_edit',
  'app_llm',
  'app_tts',
  'data_source',
  'moon_landing',
];
const TITLES = ['Harbour in winter', 'A coast in the evening', 'Tide table', '', '港口的冬天'];

const gift = (direction: MovementGift['direction'], given: Partial<MovementGift>): Partial<Movement> => ({
  category: 'gift',
  gift: { id: randomUUID(), direction, status: 'claimed', amount: 200, asset: 'credits', ...given },
});

const SPECIAL: readonly Partial<Movement>[] = [
  gift('sent', { status: 'claimed' }),
  gift('received', { status: 'claimed', amount: 1500 }),
  gift('received', { status: 'cancelled' }),
  gift('returned', { status: 'cancelled' }),
  gift('received', { grant: true, amount: 1000 }),
  gift('received', { grant: true, asset: 'api', amount: 50 }),
  { category: 'referral', credits: 100, referral: true },
  { category: 'chat', credits: 0.4, title: 'A word' },
];

/** Ninety lines: each kind once, then chats. */
const seedMovements = (): Movement[] =>
  Array.from({ length: 90 }, (_, index) => ({
    id: randomUUID(),
    accountId: ANNA,
    at: Date.now() - HOUR - index * 0.4 * DAY,
    category: CATEGORIES[index - SPECIAL.length] ?? 'chat',
    title: TITLES[index % TITLES.length] ?? '',
    credits: 1 + ((index * 7) % 23),
    ...SPECIAL[index],
  }));

const giftsOf = (movements: readonly Movement[]): Gift[] =>
  movements.flatMap(({ gift, at }) => {
    if (!gift) return [];
    const { id, amount, asset, status, direction, grant } = gift;
    const giver = grant ? OFFICIAL : BEN;
    const [senderId, recipientId] = direction === 'received' ? [giver, ANNA] : [ANNA, giver];
    return [{ id, roomId: '', senderId, recipientId, amount, asset, status, at }];
  });

export function seedUsage(): UsageState {
  const movements = seedMovements();
  return {
    unit: 1,
    credits: [],
    movements,
    gifts: giftsOf(movements),
    inviteRewards: [{ inviterId: ANNA, inviteeId: DORA, credits: 100, at: Date.now() - 40 * DAY }],
    storageLimit: 5 * 1024 ** 3,
    stored: seedStored(),
    cleanups: [],
  };
}
