/*
 * Defines what is stored about apps and fills it with examples for two seeded accounts. `seedApps`
 * calls `seeded` for each app, which sets a fixed id and an age in days and leaves the other
 * defaults to `newApp`. Dates count back from the moment of the call, while versions and visits
 * follow from formulas without chance, so their numbers come out alike each time.
 */
import { ANNA, BEN } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { DAY, serverTime } from '../core/time';
import { type Access, privateAccess } from '../sharing/state';

/** A further page of an app. "owner": only its owner sees it. */
type AppView = { key: string; page?: string; label?: string; role?: string };

export type ProgramName = 'plain' | 'notebook' | 'racer' | 'helper' | 'pest';

/**
 * The part of an app that a version keeps and that going back restores.
 */
type AppLook = { heading: string; colour: string };
/**
 * `createdAt` is the app's `updatedAt` from the time when this look was in use.
 */
type AppVersion = AppLook & { id: string; createdAt: string; note: string };

/**
 * `Access` adds who may open the app: its visibility, password, grants and pinned version.
 */
export type MiniApp = Access & {
  id: string;
  /**
   * Stands in the app's address, whereas the owner's routes use the `id`.
   */
  token: string;
  accountId: string;
  title: string;
  /** Only the owner can open a "disabled" app. */
  status: 'live' | 'disabled';
  /**
   * Has to change together with `look`, because the next kept version takes its date from here.
   */
  updatedAt: string;
  openedAt: string | null;
  /**
   * Marks the app for its owner. It has nothing to do with `pinnedVersion`, which sets the look
   * that others see.
   */
  pinned: boolean;
  /** The chat in which it was built. */
  conversationId: string | null;
  views: AppView[];
  /**
   * Chooses the function that draws the first page.
   */
  program: ProgramName;
  look: AppLook;
  /** Earlier states, the oldest first. */
  versions: AppVersion[];
  /** Has a page that only its owner sees. */
  hasDesk: boolean;
  /**
   * Null until the app gets its first slug.
   */
  site: AppSite | null;
  /**
   * Grows at the end as pages are shown; the analytics count from it.
   */
  visits: AppVisit[];
};

/**
 * Published while `publishedAt` is set. The slug stays reserved when that goes back to null.
 */
export type AppSite = {
  slug: string;
  publishedAt: string | null;
  /** Before this time the address isn't found. */
  reachableAt: number;
};
/**
 * One page view, not one person: the same visitor can appear many times in a day.
 */
export type AppVisit = {
  /** Such as "2026-12-24". */
  day: string;
  /**
   * The holder of the ticket, which is an account or a "guest …" id, or the browser's User-Agent
   * if there was no valid ticket.
   */
  visitor: string;
  /**
   * Begins with a slash; "/" is the first page.
   */
  page: string;
  device: 'mobile' | 'desktop';
  source: 'site' | 'link';
};

/** An app that a user has blocked, or all apps of an owner (`appId` null). */
type BlockedApps = { accountId: string; appId: string | null; ownerId: string | null };
/**
 * Holds ids instead of copies, so a saved app shows its present title and status when the list is
 * read.
 */
export type SavedApp = { accountId: string; appId: string; savedAt: string; openedAt: string | null };

type AppsState = {
  apps: MiniApp[];
  saves: SavedApp[];
  blocked: BlockedApps[];
};

/**
 * Number 1 becomes "a1000000-0000-4000-8000-000000000001". Fixed ids keep their value when the
 * state is seeded again.
 */
const appId = (number: number) => `a1000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

export const APP_WITH_ICON = appId(1);

/**
 * `given` is spread last and overrides any default; a field set to `undefined` there would also
 * wipe its default. The default token swaps the first eight characters of the id, so "a1000000-…"
 * becomes "a3000000-…" and seeded addresses stay the same.
 */
export const newApp = (given: Pick<MiniApp, 'id' | 'accountId' | 'title'> & Partial<MiniApp>): MiniApp => ({
  token: given.id.replace(/^.{8}/, 'a3000000'),
  status: 'live',
  updatedAt: serverTime(),
  openedAt: null,
  pinned: false,
  conversationId: null,
  views: [],
  ...privateAccess(),
  program: 'plain',
  look: { heading: given.title, colour: '#1f6f8b' },
  versions: [],
  hasDesk: false,
  site: null,
  visits: [],
  ...given,
});

/**
 * `more` comes last, so it can replace even the account, as `ofBen` does.
 */
const seeded = (number: number, title: string, ageInDays: number, more: Partial<MiniApp> = {}) =>
  newApp({
    id: appId(number),
    accountId: ANNA,
    title,
    updatedAt: serverTime(Date.now() - ageInDays * DAY),
    ...more,
  });

/**
 * The first version is nine days old and the fourth six, so the list has the oldest first, as
 * `versions` requires.
 */
const tideVersions = () =>
  ['First draft', 'Bigger figures', 'Times of tomorrow, too', 'Harbour colours'].map(
    (note, place): AppVersion => ({
      id: `a4000000-0000-4000-8000-00000000000${place + 1}`,
      createdAt: serverTime(Date.now() - (9 - place) * DAY),
      note,
      heading: `Tides ${place + 1}`,
      colour: ['#555555', '#7a4b8b', '#8b704a', '#4a8b5e'][place] ?? '#555555',
    }),
  );

/**
 * "/" stands here three times to make the first page the most visited.
 */
const PAGES = ['/', '/', '/', '/week.html', '/harbour.html'] as const;

/**
 * A day gets 3 to 14 visits by its age: today 3, yesterday 3 + 7 = 10, and the day before 3 + 14 %
 * 12 = 5.
 */
const monthOfVisits = (): AppVisit[] =>
  Array.from({ length: 30 }, (_, age) =>
    Array.from({ length: 3 + ((age * 7) % 12) }, (_, place): AppVisit => {
      // Cut to a UTC date in the same way as in the analytics, which compare the two as text.
      const day = new Date(Date.now() - age * DAY).toISOString().slice(0, 10);
      // The factor 0.6 lets neighbouring visits share a guest, so there are fewer visitors than
      // views: yesterday's 10 visits come from 6 guests.
      return {
        day,
        visitor: `guest ${(age * 3 + Math.floor(place * 0.6)) % 40}`,
        page: PAGES[(age + place) % PAGES.length] ?? '/',
        device: place % 3 ? 'mobile' : 'desktop',
        source: place % 4 ? 'site' : 'link',
      };
    }),
  ).flat();

/**
 * Open by link, so that the other account can save them. Apps that need something else override it
 * after the spread.
 */
const ofBen: Partial<MiniApp> = { accountId: BEN, visibility: 'link' };

/**
 * A function, because the routes change these objects in place and a new state needs its own. App
 * 11 was saved three days ago and app 16 eight days ago, by `number - 8`.
 */
export const seedApps = (): AppsState => ({
  apps: [
    seeded(1, 'Tide table', 1, {
      conversationId: SEEDED_CHATS.steps,
      visibility: 'link',
      versions: tideVersions(),
      hasDesk: true,
      site: { slug: 'tides', publishedAt: serverTime(Date.now() - 40 * DAY), reachableAt: 0 },
      visits: monthOfVisits(),
    }),
    seeded(2, 'What to sow now', 5, { pinned: true }),
    seeded(3, 'Old bus times', 90, { status: 'disabled' }),
    seeded(4, 'Guest book', 12, {
      visibility: 'users',
      views: [
        { key: 'desk', page: 'desk.html', label: 'At the desk', role: 'owner' },
        { key: 'guests', label: 'For guests' },
      ],
    }),
    seeded(5, 'Quiz evening', 20, {
      views: [
        { key: 'players', label: 'Quiz: players' },
        { key: 'screen', page: 'screen.html', label: 'Quiz: big screen' },
      ],
    }),
    seeded(6, 'Notebook', 6, { program: 'notebook', visibility: 'link' }),
    seeded(7, 'Racer', 7, { program: 'racer', allowsPassword: false }),
    seeded(8, 'Helper', 8, { program: 'helper' }),
    seeded(11, 'Words for rain', 3, ofBen),
    seeded(12, 'Bread timer', 40, { ...ofBen, status: 'disabled' }),
    seeded(13, 'Ben’s budget', 8, { accountId: BEN }),
    seeded(14, 'Family recipes', 9, { ...ofBen, password: 'lighthouse' }),
    seeded(15, 'Rowing club', 10, { ...ofBen, visibility: 'users' }),
    seeded(16, 'Pest', 11, { ...ofBen, program: 'pest' }),
  ],
  blocked: [],
  saves: [11, 12, 13, 14, 15, 16].map((number) => ({
    accountId: ANNA,
    appId: appId(number),
    savedAt: serverTime(Date.now() - (number - 8) * DAY),
    openedAt: null,
  })),
});
