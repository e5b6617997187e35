import { ANNA } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { DAY, serverTime } from '../core/time';

/** A small app that the assistant made for its owner. */
export type MiniApp = {
  id: string;
  accountId: string;
  title: string;
  picture: 'coast' | 'garden';
  updatedAt: string;
  pinned: boolean;
  conversationId: string | null;
};

/** An app of somebody else, kept for later. */
export type SavedApp = {
  token: string;
  accountId: string;
  title: string;
  picture: 'coast' | 'garden';
  savedAt: string;
};

export type AppsState = { apps: MiniApp[]; saves: SavedApp[] };

export const APP_WITH_ICON = 'a1000000-0000-4000-8000-000000000001';

export const seedApps = (): AppsState => ({
  apps: [
    {
      id: APP_WITH_ICON,
      accountId: ANNA,
      title: 'Tide table',
      picture: 'coast',
      updatedAt: serverTime(Date.now() - DAY),
      pinned: false,
      conversationId: SEEDED_CHATS.steps,
    },
    {
      id: 'a1000000-0000-4000-8000-000000000002',
      accountId: ANNA,
      title: 'What to sow now',
      picture: 'garden',
      updatedAt: serverTime(Date.now() - 5 * DAY),
      pinned: true,
      conversationId: null,
    },
  ],
  saves: [
    {
      token: 'a2000000-0000-4000-8000-000000000001',
      accountId: ANNA,
      title: 'Words for rain',
      picture: 'coast',
      savedAt: serverTime(Date.now() - 3 * DAY),
    },
  ],
});
