import { randomUUID } from 'node:crypto';
import { ANNA, BEN, DORA, OFFICIAL } from '../account/seededAccounts';
import { DAY, HOUR } from '../core/time';

/** What an account may spend. All amounts are credits; answers put them into the unit of the moment. */
export type Credits = {
  accountId: string;
  /** Spent first. It starts over at its time. */
  allowance: { grant: number; used: number; period: 'week' | 'month'; resetsAt: number } | null;
  /** In its place, for accounts without an allowance. */
  month: { grant: number; used: number } | null;
  extra: number;
  /** What waits for a verified phone number. */
  hold: { credits: number; trial: boolean } | null;
  /** Only a plan lets it go on; so many credits come with an invite. */
  needsPlan: { inviteCredits: number } | null;
  unlimited: boolean;
  /** Without credits there is no reply. Elsewhere people try and measure without end. */
  strict: boolean;
};

export type MovementGift = {
  id: string;
  direction: 'sent' | 'received' | 'returned';
  status: 'pending' | 'claimed' | 'cancelled';
  grant?: boolean;
  amount: number;
  asset: 'credits' | 'api';
};

/** One line of an account's credit history. */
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

/** Credits on their way from one account to another: they have left the sender's. */
export type Gift = {
  id: string;
  roomId: string;
  senderId: string;
  recipientId: string;
  amount: number;
  asset: MovementGift['asset'];
  status: MovementGift['status'];
  at: number;
  /** What of it was no part of the sender's allowance; all, where nobody knows. */
  ofExtra?: number;
};

/** What became of an invite: its first message paid, or came when the month had no rewards left. */
export type InviteReward = { inviterId: string; inviteeId: string; credits: number; at: number };

export type UsageState = {
  /** How many amount units make a credit. */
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

/** What is stored apart from the library: notes, old attachments, and rows that show how deleting goes wrong. */
export type StoredThing = {
  accountId: string;
  kind: string;
  id: string;
  name: string;
  bytes: number;
  at: number;
  /** What becomes of the wish to delete it. */
  fate?: 'refused' | 'gone';
};

export type Cleanup = {
  accountId: string;
  /** 0: off. */
  days: number;
  freed: Freed;
};

/** How much went by itself; `workspace` lay on the cloud computer. */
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
  // On the cloud computer: no list names them.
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

/** Ninety lines: each kind once at the top, then chats. */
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

/** What the lines of Anna's history tell of: gifts between Ben and her, and some of the service itself. */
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
