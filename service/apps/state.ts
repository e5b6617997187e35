import { ANNA, BEN } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { DAY, serverTime } from '../core/time';

/** Another page of an app. "owner": nobody else sees it. */
export type AppView = { key: string; page?: string; label?: string; role?: string };

/** A small app that the assistant made for its owner. */
export type MiniApp = {
  id: string;
  /** Stands in its address. */
  token: string;
  accountId: string;
  title: string;
  /** It runs only while it is "live". */
  status: 'live' | 'disabled';
  updatedAt: string;
  openedAt: string | null;
  pinned: boolean;
  /** The chat that it was made in. */
  conversationId: string | null;
  views: AppView[];
  visibility: 'private' | 'users' | 'link';
  /** The first part of the address of its site. */
  site: string | null;
};

/** An app of somebody else, kept for later. */
export type SavedApp = { accountId: string; appId: string; savedAt: string; openedAt: string | null };

export type AppsState = { apps: MiniApp[]; saves: SavedApp[] };

const appId = (number: number) => `a1000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

export const APP_WITH_ICON = appId(1);

export const newApp = (given: Pick<MiniApp, 'id' | 'accountId' | 'title'> & Partial<MiniApp>): MiniApp => ({
  token: given.id.replace(/^.{8}/, 'a3000000'),
  status: 'live',
  updatedAt: serverTime(),
  openedAt: null,
  pinned: false,
  conversationId: null,
  views: [],
  visibility: 'private',
  site: null,
  ...given,
});

const seeded = (number: number, title: string, ageInDays: number, more: Partial<MiniApp> = {}) =>
  newApp({
    id: appId(number),
    accountId: ANNA,
    title,
    updatedAt: serverTime(Date.now() - ageInDays * DAY),
    ...more,
  });

const ofBen: Partial<MiniApp> = { accountId: BEN, visibility: 'link' };

export const seedApps = (): AppsState => ({
  apps: [
    seeded(1, 'Tide table', 1, { conversationId: SEEDED_CHATS.steps, site: 'tides', visibility: 'link' }),
    seeded(2, 'What to sow now', 5, { pinned: true }),
    seeded(3, 'Old bus times', 90, { status: 'disabled' }),
    seeded(4, 'Guest book', 12, {
      visibility: 'users',
      views: [
        { key: 'desk', page: 'desk', label: 'At the desk', role: 'owner' },
        { key: 'guests', label: 'For guests' },
      ],
    }),
    seeded(5, 'Quiz evening', 20, {
      views: [
        { key: 'players', label: 'Quiz: players' },
        { key: 'screen', page: 'screen', label: 'Quiz: big screen' },
      ],
    }),
    seeded(11, 'Words for rain', 3, ofBen),
    seeded(12, 'Bread timer', 40, { ...ofBen, status: 'disabled' }),
    seeded(13, 'Ben’s budget', 8, { accountId: BEN }),
  ],
  saves: [11, 12].map((number) => ({
    accountId: ANNA,
    appId: appId(number),
    savedAt: serverTime(Date.now() - (number - 8) * DAY),
    openedAt: null,
  })),
});
